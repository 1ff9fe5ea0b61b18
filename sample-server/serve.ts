/** Serves the built app and the sample server on one port. */
import { preview } from "vite";
import { createSampleServer, type SampleServer } from "./server";

export interface RunningApp {
  url: string;
  server: SampleServer;
  close: () => Promise<void>;
}

export async function serveApp({
  port,
  host,
  withOrders,
  forPhones = false,
}: {
  /**
   * With 0 the system picks a free port. Any other port must be free, since strictPort makes the
   * start fail instead of trying the next one.
   */
  port: number;
  host?: string;
  withOrders?: boolean;
  /** The build for phones, which the tests make beside the other. */
  forPhones?: boolean;
}): Promise<RunningApp> {
  const server = createSampleServer({ withOrders });
  const outDir = process.env.QUORVEL_DIST || "dist";
  const running = await preview({
    configFile: false,
    logLevel: "error",
    build: { outDir: forPhones ? `${outDir}-phone` : outDir },
    preview: { port, host, strictPort: port !== 0 },
    plugins: [
      {
        name: "sample-server",
        configurePreviewServer({ middlewares }) {
          // Added directly in the hook, so it sees requests before Vite serves its files.
          // Unhandled requests and errors both go on to next.
          middlewares.use((request, response, next) => {
            server
              .handle(request, response)
              .then((handled) => handled || next(), next);
          });
        },
      },
    ],
  });
  // With port 0 only the resolved address tells the real port.
  const url = running.resolvedUrls?.local[0] ?? `http://localhost:${port}/`;
  return { url, server, close: () => running.close() };
}
