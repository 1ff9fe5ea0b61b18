/** The terms of everything that is studied and not sent. */
export const studyTerms = [
  ["版权保护", "该课程受作者版权保护,盗用需承担法律责任"],
  ["消费者保障服务", "如商品有质量问题,描述不符等情况,您有权联系客服协商处理"],
  ["退换货", "虚拟商品(如课程、班级、题库、直播课)不支持退货退款；"],
] as const;
