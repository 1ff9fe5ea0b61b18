/** Builds the app for phones and makes the project from which Android's or Apple's tools install it. */
import { ensureDependencies } from "./setup.mjs";

const nextSteps = {
  android: (project) => `cd ${project} && ./gradlew installDebug`,
  ios: (project) => `open ${project}/App/App.xcodeproj`,
};
const [system] = process.argv.slice(2);
if (!Object.hasOwn(nextSteps, system ?? "")) {
  console.error("npm run phone android, or: npm run phone ios");
  process.exit(1);
}
await ensureDependencies();
const { runnerImport } = await import("vite");
try {
  const { module } = await runnerImport("./phone/project.ts");
  module.checkSettings();
  console.log("Building the app…");
  module.buildPages();
  const project = module.makeProject(system);
  console.log(`
  The project is in ${project}. With the phone connected:

    ${nextSteps[system](project)}
`);
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
