import { HttpRequest, type RequestConfig } from "./request";

/** Ids come as numbers from the server and as texts from entry parameters; compare them by value. */
export type Id = number | string;

export interface PageQuery {
  /** From 1. */
  page: number;
  limit?: number;
}

/** One page of a list that knows its length; the other lists are bare arrays. */
export interface PagedList<T> {
  data: T[];
  total: number;
  current_page: number;
  last_page: number;
}

/** One page of a list that tells only how many rows there are in all, in the field `Count`. */
export type CountedList<T, Count extends "count" | "total" = "total"> = {
  data: T[];
} & Record<Count, number>;

/** Every body names the merchant; see `merchantId`. */
export type Body<B> = B & { m_id: number };

/**
 * Calls the server and gives the reply's data. `false` means that the request layer has already dealt
 * with the refusal (membership offer, closed shop, ended login): stop quietly. Other refusals are errors
 * with a message for the user.
 */
export type Endpoint<B, R> = (body: Body<B>) => Promise<R | false>;

function define<B, R>(
  url: string,
  settings: Partial<RequestConfig>,
): Endpoint<B, R> {
  return async (data) =>
    // The one place where the server is taken at its word; the records are declared with the endpoints.
    (await HttpRequest.create()
      .setConfig({ url, data, loadingTime: 1000, ...settings })
      .request()) as R | false;
}

/** An endpoint that needs a signed-in user. */
export function endpoint<B, R>(
  url: string,
  settings: Partial<RequestConfig> = {},
): Endpoint<B, R> {
  return define(url, settings);
}

/** An endpoint that anybody may call; a session is sent along when there is one. */
export function publicEndpoint<B, R>(
  url: string,
  settings: Partial<RequestConfig> = {},
): Endpoint<B, R> {
  return define(url, { ...settings, auth: false });
}
