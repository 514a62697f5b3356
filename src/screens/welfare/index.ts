import "./invite-preview-2";
