/** The provinces where people live, each with its larger cities. */
const text = `
北京：北京
上海：上海
天津：天津
重庆：重庆
广东：广州 深圳 东莞 佛山 珠海 中山 惠州 汕头 湛江
浙江：杭州 宁波 温州 嘉兴 绍兴 金华 台州 湖州
江苏：南京 苏州 无锡 常州 南通 扬州 徐州 盐城
四川：成都 绵阳 乐山 宜宾 南充 泸州
湖北：武汉 宜昌 襄阳 荆州 黄石
湖南：长沙 株洲 湘潭 衡阳 岳阳 常德
山东：青岛 济南 烟台 威海 潍坊 临沂
福建：厦门 福州 泉州 漳州 莆田
陕西：西安 咸阳 宝鸡 汉中 延安
河南：郑州 洛阳 开封 南阳 新乡
河北：石家庄 唐山 保定 秦皇岛 邯郸
辽宁：大连 沈阳 鞍山 丹东 锦州
吉林：长春 吉林 延边
黑龙江：哈尔滨 大庆 齐齐哈尔 牡丹江
安徽：合肥 芜湖 黄山 安庆 蚌埠
江西：南昌 赣州 九江 景德镇 上饶
山西：太原 大同 运城 晋中
云南：昆明 大理 丽江 西双版纳 曲靖
贵州：贵阳 遵义 安顺 六盘水
广西：南宁 桂林 柳州 北海
海南：海口 三亚 儋州
甘肃：兰州 天水 敦煌 张掖
青海：西宁 海东
宁夏：银川 吴忠 中卫
新疆：乌鲁木齐 喀什 伊犁 克拉玛依
西藏：拉萨 林芝 日喀则
内蒙古：呼和浩特 包头 鄂尔多斯 呼伦贝尔
香港：香港
澳门：澳门
台湾：台北 高雄 台中 台南`

export interface City {
  readonly id: number
  readonly name: string
  readonly province: string
  /** The province's place in the order in which provinces are shown. */
  readonly provinceNumber: number
}

export const cities: readonly City[] = text
  .trim()
  .split('\n')
  .flatMap((line, index) => {
    const [province = '', names = ''] = line.split('：')
    return names.split(' ').map((name, place) => ({
      id: 100 * (index + 1) + place,
      name,
      province,
      provinceNumber: index + 1,
    }))
  })
