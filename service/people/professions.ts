const text = `
互联网：软件工程师 产品经理 数据分析师 设计师 电商运营
教育：幼儿园老师 中学老师 中学语文老师 历史老师 体育老师 音乐老师 大学辅导员 在读博士
医疗：护士 急诊医生 中医师 宠物医生 理疗师 营养师 心理咨询师
艺术：插画师 自由摄影师 大提琴手 古筝老师 广告导演 影视剪辑 木工匠人
建筑：建筑师 景观设计师 工程监理 机械工程师 海事工程师
餐饮：糕点师 咖啡师 中餐厨师 茶艺师 烘焙店主 酿酒师
金融法律：会计 律师 银行职员 保险顾问
传媒：图书编辑 品牌策划 市场专员 翻译 电台主持 摄影记者
服务：空乘 民航飞行员 美甲师 花艺师 健身教练 瑜伽老师 旅行定制师
公共事业：公务员 图书管理员 气象预报员 鸟类研究员
自由职业：小店店主 桌游店主 新农人 茶园主`

export interface Profession {
  readonly id: number
  readonly name: string
  readonly kind: string
}

/** The professions that users can choose. */
export const professions: readonly Profession[] = text
  .trim()
  .split('\n')
  .flatMap((line, index) => {
    const [kind = '', names = ''] = line.split('：')
    return names.split(' ').map((name, place) => ({ id: 100 * (index + 1) + place, name, kind }))
  })

/** What users can choose as their income in a month. */
export const incomes = ['5千以下', '5-8千', '8千-1万', '1-2万', '2-3万', '3-5万', '5万以上']
