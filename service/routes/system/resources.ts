/** Data that is the same for all enterprises: industries and guides. */
import type { Industry } from "../../../src/records/organisation";
import { fail, route } from "../../core/http";

const names: Record<string, Record<string, string[]>> = {
  信息技术: {
    软件和信息服务: ["软件开发", "集成电路设计", "信息系统集成", "数据处理和存储"],
    互联网: ["互联网接入", "互联网平台", "互联网安全", "互联网数据服务"],
    电信: ["固定电信服务", "移动电信服务", "卫星传输服务", "广播电视传输"],
  },
  制造业: {
    通用设备制造: ["锅炉及原动设备", "金属加工机械", "物料搬运设备", "泵和阀门"],
    汽车制造: ["汽车整车", "汽车用发动机", "改装汽车", "汽车零部件及配件"],
    食品制造: ["焙烤食品", "方便食品", "乳制品", "调味品"],
  },
  商务服务: {
    设计服务: ["工业设计", "工程设计", "平面设计", "室内设计"],
    咨询与调查: ["会计与审计", "市场调查", "社会经济咨询", "健康咨询"],
    教育培训: ["职业技能培训", "体校及体育培训", "文化艺术培训", "教育辅助服务"],
  },
};

const codePart = (i: number) => String(i + 1).padStart(2, "0");

/** By the code of the parent. "0" holds the first level; codes get two digits longer with each level. */
const children = new Map<string, Industry[]>();
children.set(
  "0",
  Object.keys(names).map((name, i) => ({ code: codePart(i), name })),
);
Object.values(names).forEach((second, i) => {
  children.set(
    codePart(i),
    Object.keys(second).map((name, j) => ({ code: codePart(i) + codePart(j), name })),
  );
  Object.values(second).forEach((third, j) => {
    const code = codePart(i) + codePart(j);
    children.set(
      code,
      third.map((name, k) => ({ code: code + codePart(k), name })),
    );
  });
});

export function industryName(code: string): string | undefined {
  return [...children.values()].flat().find((industry) => industry.code === code)?.name;
}

const childrenOf = (code: string) => children.get(code) ?? fail(404, "not_found");

route("GET /resources/industries/:code/children", ({ params }) => childrenOf(params.code));

route("GET /resources/industries/:code/children/tree", ({ params }) =>
  childrenOf(params.code).map((data) => ({
    data,
    children: childrenOf(data.code).map((child) => ({ data: child })),
  })),
);

route("GET /resources/industries/3", ({ query }) => {
  const term = query.term?.trim().toLowerCase();
  if (!term) return [];
  return [...children].flatMap(([code, industries]) => {
    const parent = children.get(code.slice(0, 2))?.find((industry) => industry.code === code);
    const found = parent ? industries.filter((industry) => industry.name.toLowerCase().includes(term)) : [];
    return found.map((industry) => [parent, industry]);
  });
});

const videos = [
  { code: "first-task", title: "三分钟创建第一个任务" },
  { code: "objective", title: "把年度目标拆解到每一周" },
];

route("GET /guide_items/:category", ({ params: { category } }) =>
  (category === "Web-Video" ? videos : []).map((guide, i) => ({ id: i + 1, category, ...guide })),
);
