/** Android's own code for asking servers, on the computer's Java. That, too, repeats a question whose body it has kept. */
import { execFile, spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import { promisify } from "node:util";
import { expect, onTestFinished, test } from "vitest";

const run = promisify(execFile);
/**
 * Where javac can't be started the status is null, so the test is skipped instead of failing.
 */
const hasJava = spawnSync("javac", ["-version"]).status === 0;

const request =
  "phone/bridge/android/src/main/java/com/quorvel/phone/Request.java";
/**
 * Just enough to compile and run the request: no headers, since keys() yields none, and a main
 * that prints "lost" when send throws an IOException and nothing when it returns.
 */
const around = {
  // Capacitor's needs Android.
  "JSObject.java": `package com.getcapacitor;
    public class JSObject {
      public JSObject put(String name, Object value) { return this; }
      public String getString(String name) { return null; }
      public java.util.Iterator<String> keys() { return java.util.Collections.emptyIterator(); }
    }`,
  "Order.java": `package com.quorvel.phone;
    class Order {
      public static void main(String[] args) {
        try {
          new Request(args[0], "POST", new com.getcapacitor.JSObject()).send("周末送");
        } catch (java.io.IOException error) {
          System.out.print("lost");
        }
      }
    }`,
};

test.runIf(hasJava)(
  "an order whose line breaks before the answer is sent whole, and once",
  async () => {
    const folder = mkdtempSync(join(tmpdir(), "quorvel-request-"));
    onTestFinished(() => rmSync(folder, { recursive: true }));
    const sources = Object.entries(around).map(([name, source]) => {
      writeFileSync(join(folder, name), source);
      return join(folder, name);
    });
    // The order's text isn't ASCII, so javac is told the encoding. The classes land in the folder
    // that later serves as class path.
    const options = ["-encoding", "UTF-8", "-d", folder];
    await run("javac", [...options, request, ...sources]);

    const received: string[] = [];
    // The body is read to its end before the line is cut without an answer. A client that asked
    // again would add a second entry.
    const server = createServer(async (question) => {
      const { socket } = question;
      received.push(await text(question));
      socket.destroy();
    });
    onTestFinished(() => void server.close());
    // Port 0 lets the system choose, so the address is known only once the server listens.
    await once(server.listen(0, "127.0.0.1"), "listening");
    const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

    const order = ["-cp", folder, "com.quorvel.phone.Order", url];
    // The caller must hear of the loss, as nobody else will decide whether to order again.
    expect((await run("java", order)).stdout).toBe("lost");
    expect(received).toEqual(["周末送"]);
  },
);
