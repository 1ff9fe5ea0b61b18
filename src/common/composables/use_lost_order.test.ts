import { useUserStore } from "@/common/store/user_store";
import { createPinia, setActivePinia } from "pinia";
import { expect, test } from "vitest";
import { nextTick } from "vue";
import { useLostOrder } from "./use_lost_order";

test("only an order for the same, made since this student's first try, is the lost one", async () => {
  setActivePinia(createPinia());
  const user = useUserStore();
  user.token = "first";
  const orders = [{ id: 1, name: "book" }];
  const find = useLostOrder(
    async () => [...orders],
    ({ name }) => name === "book",
  );
  expect(await find()).toBeUndefined();
  orders.unshift({ id: 2, name: "pen" });
  expect(await find()).toBeUndefined();
  orders.unshift({ id: 3, name: "book" });
  expect(await find()).toMatchObject({ id: 3 });

  user.token = "second";
  await nextTick();
  orders.splice(0, 3, { id: 4, name: "book" });
  expect(await find()).toBeUndefined();
});
