import "./black-contact-view";
import "./time-view";
