import { GiftGroupBeans, GiftTips, GoodsOptionCount, LiveGiftDto } from '~/gift/models/GiftInfoBeans'
import { SpecialParams } from '~/im/messageTypes/giftMessage'
import type { GiftPicture } from '../../../art/gifts/drawGift'

interface Group {
  readonly code: string
  readonly name: string
  readonly prices: readonly (readonly [picture: GiftPicture, name: string, unit: string, coins: number])[]
  /** How many of a gift can be sent at a time, and what each number stands for. */
  readonly counts: readonly (readonly [count: number, meaning: string])[]
}

const groups: readonly Group[] = [
  {
    code: 'Daily',
    name: '日常',
    prices: [
      ['daisy', '小雏菊', '朵', 1],
      ['lollipop', '棒棒糖', '支', 2],
      ['heart', '比心', '颗', 5],
      ['milkTea', '奶茶', '杯', 9],
      ['rose', '玫瑰', '朵', 10],
      ['donut', '甜甜圈', '个', 15],
      ['iceCream', '冰淇淋', '支', 19],
      ['kitten', '猫咪抱抱', '只', 29],
    ],
    counts: [
      [1, '一心一意'],
      [10, '十全十美'],
      [66, '一切顺利'],
      [99, '长长久久'],
      [520, '我爱你'],
    ],
  },
  {
    code: 'Heart',
    name: '心意',
    prices: [
      ['bouquet', '满怀心动', '束', 52],
      ['cake', '生日蛋糕', '个', 66],
      ['bear', '陪伴小熊', '只', 99],
      ['wishBottle', '许愿瓶', '个', 131],
      ['lantern', '小岛灯笼', '盏', 166],
      ['perfume', '初见香水', '瓶', 188],
      ['record', '黑胶情歌', '张', 266],
      ['balloon', '热气球', '只', 299],
    ],
    counts: [
      [1, '一心一意'],
      [3, '三生有幸'],
      [9, '长长久久'],
    ],
  },
  {
    code: 'Dream',
    name: '梦想',
    prices: [
      ['ring', '唯一钻戒', '枚', 520],
      ['ferrisWheel', '摩天轮之夜', '座', 666],
      ['meteors', '流星雨', '场', 888],
      ['fireworks', '海边烟花', '场', 999],
      ['sportsCar', '兜风跑车', '辆', 1314],
      ['castle', '云上城堡', '座', 1999],
      ['rocket', '奔月火箭', '枚', 2999],
      ['whale', '鲸背小岛', '座', 5200],
    ],
    counts: [
      [1, '一心一意'],
      [2, '好事成双'],
    ],
  },
]

const tags: Readonly<Partial<Record<GiftPicture, string>>> = {
  kitten: 'text:新品-#5FE0B7-#1FA97F',
  rose: 'text:热送-#FF8FB8-#F2316F',
  lantern: 'text:活动-#FFC53D-#E8742E',
  ring: 'text:告白-#FF8FB8-#F2316F',
  whale: 'text:限定-#B7A0FF-#6B4BE0',
}

/** Lines about some gifts; a tap on a line with a page opens the page. */
const tips: Readonly<Partial<Record<GiftPicture, { text: string; page?: string }>>> = {
  heart: { text: '一次送520个，把喜欢说得明明白白' },
  lantern: { text: '小岛灯会进行中，送一盏灯，点亮一次相遇', page: 'party.html' },
  cake: { text: '今天是TA的生日吗？蛋糕配上祝福更甜' },
  ring: { text: '送出后全屏播放告白特效' },
  whale: { text: '整座小岛都属于你们两个人' },
}

/** All gifts, as the app gets them; `origin` is the service's address. */
export const giftGroups = (origin: string): readonly GiftGroupBeans[] =>
  groups.map(({ code, name, prices, counts }, group) =>
    GiftGroupBeans.make({
      typeCode: code,
      typeName: name,
      giftList: prices.map(([picture, giftName, giftUnit, beans], place) =>
        LiveGiftDto.make({
          ...{ chatGiftId: 101 + 100 * group + place, giftName, giftUnit, beans },
          ...{ prodType: 'Gift', typeCode: code, tagContent: tags[picture] ?? null },
          pic: `gifts/${picture}.svg`,
          specialParams: SpecialParams.make({ webpUrl: `gifts/${picture}.webp` }),
          countItemList: counts.map(([countValue, countName]) =>
            GoodsOptionCount.make({ countValue, countName }),
          ),
          tips: tipsOf(picture, origin),
        }),
      ),
    }),
  )

function tipsOf(picture: GiftPicture, origin: string): GiftTips | null {
  const line = tips[picture]
  if (!line) return null
  const link = { icon: 'gifts/more.svg', touchType: 'Url', touchValue: `${origin}web/${line.page}` }
  return GiftTips.make({ text: line.text, ...(line.page && link) })
}

export const allGifts = (origin = ''): readonly LiveGiftDto[] =>
  giftGroups(origin).flatMap(({ giftList }) => giftList)
