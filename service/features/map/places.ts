import { PoiRecord } from '~/feed/publish/place/PoiRecord'
import { nearestCity } from '~/platform/browser/channels/nearestCity'
import { SeededRandom } from '../../people/random'

/** The places of every town, by what people search for. */
const kinds: Readonly<Record<string, readonly string[]>> = {
  '公园 景点 散步': ['人民公园', '滨江步道', '植物园', '湿地公园', '老城墙遗址', '观景台', '儿童公园'],
  '咖啡 奶茶 下午茶': ['转角咖啡馆', '半日闲咖啡', '云朵奶茶铺', '猫与拿铁'],
  '美食 餐厅 火锅 小吃': ['老街火锅城', '巷子口面馆', '深夜小龙虾', '外婆家常菜', '夜市小吃街'],
  '商场 购物 逛街': ['中心广场购物城', '星光天地', '南门步行街', '周末创意市集'],
  '运动 健身 球场': ['体育中心', '活力健身房', '羽毛球馆', '城市滑板公园'],
  '学校 大学 图书馆': ['城市图书馆', '师范大学东门', '实验中学', '独立书店·纸飞机'],
  '电影 演出 展览': ['光影电影院', '市美术馆', '大剧院', '小酒馆Live'],
  '地铁 车站 机场': ['人民广场地铁站', '火车东站', '长途汽车站', '国际机场航站楼'],
  '酒店 小区 医院': ['江景酒店', '梧桐小区', '第一人民医院'],
}
const roads = ['中山路', '解放路', '湖滨路', '文化街', '建设大道', '梧桐路', '学院路', '和平街']
const PER_ANSWER = 20
/** The size of a block in degrees, about two kilometres: people who walk on a little find the same places. */
const BLOCK = 0.02

/** The places around a position, the nearest first; with a keyword, those in the whole town that fit it. */
export function placesAt(latitude: number, longitude: number, keyword: string): PoiRecord[] {
  const { city } = nearestCity(latitude, longitude)
  const [north, east] = [Math.round(latitude / BLOCK), Math.round(longitude / BLOCK)]
  const random = new SeededRandom(north * 20_000 + east)
  const around = (block: number) => Math.round((block + 1.5 * (random.next() - 0.5)) * BLOCK * 1e5) / 1e5
  const all = Object.entries(kinds).flatMap(([words, names]) =>
    names.map((title) => {
      const snippet = random.chance(0.85) ? `${random.pick(roads)}${random.between(1, 380)}号` : ''
      const place = { title, snippet, city, latitude: around(north), longitude: around(east) }
      return { words: `${title} ${words} ${snippet} ${city}`, place }
    }),
  )
  const distance = ({ place }: (typeof all)[number]) =>
    Math.hypot(place.latitude - latitude, place.longitude - longitude)
  return all
    .filter(({ words }) => words.includes(keyword))
    .sort((a, b) => distance(a) - distance(b))
    .slice(0, PER_ANSWER)
    .map(({ place }) => PoiRecord.make(place))
}
