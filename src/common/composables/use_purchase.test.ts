import * as orders from "@/common/api/order";
import * as products from "@/common/api/product";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import * as errors from "@/common/utils/errors";
import * as navigation from "@/common/utils/navigation";
import { flushPromises } from "@vue/test-utils";
