import "./story-dialogue-ui";
