/*
 * Starts the Vue app: it hands the page platform the route table and a loader, then mounts the
 * root. The glob isn't eager, so Vite fetches a page's code when it is first loaded.
 */
import "./styles/base.css";
import { createPinia } from "pinia";
import { createApp } from "vue";
import App from "./App.vue";
import { installHttp } from "./common/api/install_http";
import { returnHome } from "./common/utils/navigation";
import { routes } from "./pages";
import { guardDoubleTaps } from "./platform/double_taps";
import { startPages } from "./platform/page_history";
import { configurePages } from "./platform/pages";
import { joinPartedLetters } from "./platform/typing";

const modules = import.meta.glob<{ default: object }>("./pages/**/*.vue");

configurePages({
  routes,
  async load(path) {
    // The route `pages/a/b` becomes the glob's key `./pages/a/b.vue`; letter case counts.
    const load = modules[`./${path}.vue`];
    if (!load) throw new Error(`no page at ${path}`);
    return (await load()).default;
  },
  goHome: returnHome,
});

const app = createApp(App).use(createPinia()).use(installHttp);
startPages();
guardDoubleTaps();
joinPartedLetters();
app.mount("#app");
