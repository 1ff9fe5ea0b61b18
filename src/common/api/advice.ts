import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const adviceTypes = endpoint<LooseBody, LooseReply>("/advice/types");
export const adviceAdd = endpoint<LooseBody, LooseReply>("/advice/add");
