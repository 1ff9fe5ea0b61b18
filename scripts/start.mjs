/** Builds the app and serves it together with the sample server on one port. */
import { fileURLToPath } from "node:url";
import { ensureDependencies } from "./setup.mjs";

await ensureDependencies();
const { build, runnerImport } = await import("vite");
await build({ logLevel: "warn" });
// This loader reads no configuration, and the server uses modules of the app.
const { module } = await runnerImport("./sample-server/serve.ts", {
  resolve: {
    alias: { "@": fileURLToPath(new URL("../src", import.meta.url)) },
  },
});
const app = await module
  .serveApp({
    port: Number(process.env.PORT ?? 5173),
    host: process.env.HOST,
    withOrders: true,
  })
  .catch((error) => {
    console.error(`${error.message}. Choose another with PORT=…`);
    process.exit(1);
  });
console.log(`
  Quorvel is running at ${app.url}

  Sample login: phone 13800138000, SMS code 123456, password quorvel123
`);
