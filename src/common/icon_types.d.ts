import type VanIcon from "./components/VanIcon.vue";

// Vant declares its own `VanIcon`, which takes any name. The first declaration holds: tsconfig.json lists this file first.
declare module "vue" {
  interface GlobalComponents {
    VanIcon: typeof VanIcon;
  }
}
