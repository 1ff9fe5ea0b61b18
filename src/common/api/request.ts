import { sendJson } from "@/platform/network";
import { noteOrigin } from "@/common/utils/errors";
import { showLoading } from "@/platform/dialogs";
import { topPage, type PageEntry } from "@/platform/pages";
import { settings } from "@/settings";
import type { App } from "vue";

export interface RequestConfig {
  url: string;
  method: string;
  header: Record<string, string>;
  showLoading: boolean;
  loadingText: string;
  /** Milliseconds before the loading mask shows. */
  loadingTime: number;
  /** Without a session such a call is refused before anything is sent. */
  auth: boolean;
  cache: boolean;
  data: unknown;
  /** Hand over the whole envelope in place of its `data`. */
  rawResponse: boolean;
  /** Act on the status codes of the envelope. */
  catchResponse: boolean;
  /** In front when the call was made: nobody else is told what becomes of it. */
  page: PageEntry | undefined;
}

export interface ResponseEnvelope {
  status: unknown;
  msg?: unknown;
  data?: unknown;
}

export class HttpInterceptor {
  async request(config: RequestConfig): Promise<RequestConfig> {
    return config;
  }

  async reponse(_config: RequestConfig, reply: unknown): Promise<unknown> {
    return reply;
  }
}

export class HttpRequest {
  static base = "";
  static interceptorList: unknown[] = [];

  private config: RequestConfig = {
    url: "",
    method: "POST",
    header: {},
    showLoading: false,
    loadingText: "加载中...",
    loadingTime: 2000,
    auth: true,
    cache: true,
    data: {},
    rawResponse: false,
    catchResponse: true,
    page: topPage(),
  };

  static create(): HttpRequest {
    return new HttpRequest();
  }

  setConfig(given: Partial<RequestConfig>): this {
    Object.assign(this.config, given);
    return this;
  }

  async request(): Promise<unknown> {
    let { config } = this;
    let hideLoading: (() => void) | undefined;
    const timer = config.showLoading
      ? setTimeout(() => {
          hideLoading = showLoading(config.loadingText);
        }, config.loadingTime)
      : undefined;
    try {
      for (const interceptor of HttpRequest.interceptorList) {
        if (!(interceptor instanceof HttpInterceptor)) return undefined;
        config = await interceptor.request(config);
      }
      let reply: unknown = await sendJson(HttpRequest.base + config.url, {
        method: config.method,
        headers: config.header,
        data: config.data,
      });
      for (const interceptor of HttpRequest.interceptorList) {
        if (!(interceptor instanceof HttpInterceptor)) return undefined;
        reply = await interceptor.reponse(config, reply);
      }
      return reply;
    } catch (error) {
      noteOrigin(error, config.page);
      throw error;
    } finally {
      clearTimeout(timer);
      hideLoading?.();
    }
  }
}

/** The plug-in that makes the request layer ready, given the interceptors in their order. */
export function createHttp(interceptors: HttpInterceptor[]) {
  return (app: App): void => {
    HttpRequest.base = settings.serverBaseUrl;
    HttpRequest.interceptorList = interceptors;
    app.config.globalProperties._http = HttpRequest;
  };
}
