/** The merchant's hand on the running school, for tries and tests: every design and store mode in turn, and sales that end while one looks. */
import { closeSalesAt } from "../catalogue/sale_times";
import { defineHandlers } from "../handlers";
import { Refusal } from "../school";
import { lapseMemberships } from "../memberships";
import {
  campusNavigation,
  designStyle,
  navigation,
  storeSettings,
} from "./shop_index";

export const handlers = defineHandlers({
  "/sample/settings": ({ school, body }) => {
    const records = [designStyle(school), storeSettings(school)];
    const {
      m_id: _merchant,
      sales_end_in,
      memberships_lapse,
      scheduling,
      ...changes
    } = body;
    if (sales_end_in !== undefined) {
      closeSalesAt(Date.now() + Number(sales_end_in) * 1000);
    }
    if (memberships_lapse) lapseMemberships(school);
    if (scheduling) {
      const entries = navigation(school);
      entries.splice(0, entries.length, ...campusNavigation());
    }
    for (const [field, value] of Object.entries(changes)) {
      const record = records.find((each) => field in each);
      if (!record) throw new Refusal(`没有这项设置 ${field}`);
      Object.assign(record, { [field]: value });
    }
    return Object.assign({}, ...records) as object;
  },
});
