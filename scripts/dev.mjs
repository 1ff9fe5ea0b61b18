/** Serves the app with live reload, the sample server on the same port. */
import { ensureDependencies } from "./setup.mjs";

await ensureDependencies();
const { createServer } = await import("vite");
const server = await createServer({
  server: { port: Number(process.env.PORT ?? 5173), host: process.env.HOST },
  plugins: [
    {
      name: "sample-server",
      configureServer(vite) {
        let running;
        vite.middlewares.use(async (request, response, next) => {
          try {
            const module = await vite.ssrLoadModule("/sample-server/server.ts");
            // A changed sample server starts over with fresh data.
            if (running?.module !== module) {
              running = {
                module,
                server: module.createSampleServer({ withOrders: true }),
              };
            }
            if (!(await running.server.handle(request, response))) next();
          } catch (error) {
            next(error);
          }
        });
      },
    },
  ],
});
await server.listen();
server.printUrls();
console.log(
  "  Sample login: phone 13800138000, SMS code 123456, password quorvel123",
);
