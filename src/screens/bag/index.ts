import "./bag-prop-item";
import "./piece-ui";
