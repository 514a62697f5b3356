/**
 * All that the game has behind its login: scenes, screens and the rules with their message handlers. A file only has to
 * be there. The start brings it as one second part.
 */
import.meta.glob(["./{rules,scenes,screens}/**/*.ts", "!**/*.test.ts", "!**/testing.ts", "!**/testing/**"], {
  eager: true,
});
