import type { Component } from "vue";
import customHomeAssess from "./components/customHomeAssess.vue";
import customHomeCamp from "./components/customHomeCamp.vue";
import customHomeClock from "./components/customHomeClock.vue";
import customHomeCoupon from "./components/customHomeCoupon.vue";
import customHomeCourse from "./components/customHomeCourse.vue";
import customHomeDiscount from "./components/customHomeDiscount.vue";
import customHomeEntity from "./components/customHomeEntity.vue";
import customHomeExam from "./components/customHomeExam.vue";
import customHomeExchange from "./components/customHomeExchange.vue";
import customHomeSkill from "./components/customHomeSkill.vue";

/** Sections that list what the school offers: each is given `goodsList`, its record. */
export const listSections: Record<
  string,
  { widget: Component; product_type?: string }
> = {
  listswitching: { widget: customHomeCourse, product_type: "3" },
  listswitching2: { widget: customHomeEntity, product_type: "1" },
  listswitching3: { widget: customHomeCourse, product_type: "4" },
  listswitching4: { widget: customHomeCourse, product_type: "5" },
  listswitching5: { widget: customHomeCourse, product_type: "6" },
  listswitching6: { widget: customHomeCourse, product_type: "7" },
  listswitching9: { widget: customHomeCoupon },
  listswitching19: { widget: customHomeCamp },
  listswitching20: { widget: customHomeExam },
  listswitching21: { widget: customHomeClock },
  listswitchexchange: { widget: customHomeExchange },
  listswitchdiscount: { widget: customHomeDiscount },
  listswitchskill: { widget: customHomeSkill },
  assessswitching: { widget: customHomeAssess },
};
