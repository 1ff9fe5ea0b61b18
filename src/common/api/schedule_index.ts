import { publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type {
  CampusArea,
  ScheduleCourse,
  ScheduleShop,
} from "./schedule_types";
import type { AdvertItem } from "./shop_index";

/** Campuses; all of them unless a page is asked for. */
export const scheduleIndexShopList = publicEndpoint<
  Partial<PageQuery> & {
    province_id?: string;
    keyword?: string;
    /** Where the student is, or empty. */
    longitude?: number | "";
    latitude?: number | "";
  },
  ScheduleShop[]
>("/scheduleIndex/shopList");
export const scheduleIndexThirdarea = publicEndpoint<unknown, CampusArea[]>(
  "/scheduleIndex/thirdarea",
);
export const scheduleIndexShopInfo = publicEndpoint<
  { shop_id: Id },
  ScheduleShop
>("/scheduleIndex/shopInfo");
export const scheduleIndexIndex = publicEndpoint<
  { shop_id: Id },
  {
    banner: Pick<AdvertItem, "img">[];
    course: ScheduleCourse[];
    /** Above 0 while there are unread notices. */
    is_new_notice: number;
  }
>("/ScheduleIndex/index");
