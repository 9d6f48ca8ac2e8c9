/** The larger cities: province, city, latitude, longitude. */
export const CITIES: readonly (readonly [string, string, number, number])[] = [
  ['北京市', '北京市', 39.9, 116.41],
  ['天津市', '天津市', 39.13, 117.2],
  ['上海市', '上海市', 31.23, 121.47],
  ['重庆市', '重庆市', 29.56, 106.55],
  ['河北省', '石家庄市', 38.04, 114.51],
  ['山西省', '太原市', 37.87, 112.55],
  ['内蒙古自治区', '呼和浩特市', 40.84, 111.75],
  ['辽宁省', '沈阳市', 41.8, 123.43],
  ['辽宁省', '大连市', 38.91, 121.61],
  ['吉林省', '长春市', 43.88, 125.32],
  ['黑龙江省', '哈尔滨市', 45.8, 126.53],
  ['江苏省', '南京市', 32.06, 118.8],
  ['江苏省', '苏州市', 31.3, 120.58],
  ['浙江省', '杭州市', 30.27, 120.15],
  ['浙江省', '宁波市', 29.87, 121.55],
  ['安徽省', '合肥市', 31.82, 117.23],
  ['福建省', '福州市', 26.07, 119.3],
  ['福建省', '厦门市', 24.48, 118.09],
  ['江西省', '南昌市', 28.68, 115.86],
  ['山东省', '济南市', 36.65, 117.12],
  ['山东省', '青岛市', 36.07, 120.38],
  ['河南省', '郑州市', 34.75, 113.63],
  ['湖北省', '武汉市', 30.59, 114.31],
  ['湖南省', '长沙市', 28.23, 112.94],
  ['广东省', '广州市', 23.13, 113.26],
  ['广东省', '深圳市', 22.54, 114.06],
  ['广西壮族自治区', '南宁市', 22.82, 108.37],
  ['海南省', '海口市', 20.04, 110.2],
  ['四川省', '成都市', 30.57, 104.07],
  ['贵州省', '贵阳市', 26.65, 106.63],
  ['云南省', '昆明市', 24.88, 102.83],
  ['西藏自治区', '拉萨市', 29.65, 91.14],
  ['陕西省', '西安市', 34.34, 108.94],
  ['甘肃省', '兰州市', 36.06, 103.83],
  ['青海省', '西宁市', 36.62, 101.78],
  ['宁夏回族自治区', '银川市', 38.49, 106.23],
  ['新疆维吾尔自治区', '乌鲁木齐市', 43.83, 87.62],
]
const KM_PER_DEGREE = 111.2
const REACH_KM = 60

/** The large city around a position, when there is no map service; empty names in the country between. */
export function nearestCity(latitude: number, longitude: number): { province: string; city: string } {
  const squeeze = Math.cos((latitude * Math.PI) / 180)
  let best = { province: '', city: '' }
  let nearest = REACH_KM / KM_PER_DEGREE
  for (const [province, city, north, east] of CITIES) {
    const distance = Math.hypot(north - latitude, (east - longitude) * squeeze)
    if (distance < nearest) {
      nearest = distance
      best = { province, city }
    }
  }
  return best
}
