import "./bag-prop-item";
