import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const productBuyLog = publicEndpoint<LooseBody, LooseReply>(
  "/product/buyLog",
);
export const productCategory = publicEndpoint<LooseBody, LooseReply>(
  "/product/category",
);
export const productClassCourse = endpoint<LooseBody, LooseReply>(
  "/product/classCourse",
);
export const productCourseCata = publicEndpoint<LooseBody, LooseReply>(
  "/product/courseCata",
);
export const productCreatePoster = endpoint<LooseBody, LooseReply>(
  "/product/createPoster",
);
export const productDetail = publicEndpoint<LooseBody, LooseReply>(
  "/product/detail",
);
export const productGetFreePower = endpoint<LooseBody, LooseReply>(
  "/product/getFreePower",
);
export const productGetWatermark = publicEndpoint<LooseBody, LooseReply>(
  "/product/getWatermark",
);
export const productList = publicEndpoint<LooseBody, LooseReply>(
  "/product/list",
);
export const productRecommend = publicEndpoint<LooseBody, LooseReply>(
  "/product/recommend",
);
export const productSales = publicEndpoint<LooseBody, LooseReply>(
  "/product/sales",
);
export const productShareInfo = publicEndpoint<LooseBody, LooseReply>(
  "/product/shareInfo",
);
export const productSourceList = publicEndpoint<LooseBody, LooseReply>(
  "/product/sourceList",
);
export const productGetMultiItemProduct = publicEndpoint<LooseBody, LooseReply>(
  "/product/getMultiItemProduct",
);
