// Starts the mini-game: `require` runs each script before going on, so the client comes after the
// settings and the publisher's SDK.
require("./settings.js");
require("./publisher-sdk.js");
require("./client.js");
