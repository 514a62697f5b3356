import "./battle-scenes";
