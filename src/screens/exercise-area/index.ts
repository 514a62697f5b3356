import "./exercise-area-sweep-item";
