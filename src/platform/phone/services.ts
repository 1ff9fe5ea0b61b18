/** The services of vendors that this app has been built with. */
import { bridge, type ServiceName } from "./bridge";

let names: ServiceName[] = [];

export async function loadServices(): Promise<void> {
  ({ names } = await bridge.services());
}

export const hasService = (name: ServiceName): boolean => names.includes(name);

/** What plugins and services fail with. */
export function codeOf(error: unknown): unknown {
  return error instanceof Error && "code" in error ? error.code : undefined;
}

/** The user has turned away, which is no fault. */
export const isCancelled = (error: unknown): boolean =>
  codeOf(error) === "CANCELLED";

export async function callService(
  service: ServiceName,
  method: string,
  ...args: unknown[]
): Promise<unknown> {
  return (await bridge.callService({ service, method, args })).value;
}
