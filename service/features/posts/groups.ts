import { PostGroupRef } from '~/feed/models/Post'
import { GroupDetail, PostGroup } from '~/feed/models/PostGroup'
import { pictureOf } from './postPicture'
import type { Theme } from './words'

/** A circle: what it is about, and what its members write about. */
export interface Circle {
  readonly id: number
  readonly name: string
  readonly text: string
  readonly themes: readonly Theme[]
  /** What the circle's picture shows; by default its first theme. */
  readonly picture?: Theme
  /** Whether an empty post to this circle shows the text as a hint. */
  readonly isHint?: true
  /** A sign from the icon set, beside the number of the circle's posts. */
  readonly sign?: string
}

export const circles: readonly Circle[] = [
  {
    id: 1,
    name: '周末去哪儿',
    text: '说说你最近去过的好地方，也许有人正想和你一起去',
    themes: ['landscape', 'sea', 'street'],
    isHint: true,
    sign: 'flame',
  },
  {
    id: 2,
    name: '今天吃什么',
    text: '一个人吃饭也要发出来，万一有人想拼桌呢',
    themes: ['food', 'cafe'],
    sign: 'flame',
  },
  { id: 3, name: '毛孩子日记', text: '晒出你家的猫猫狗狗', themes: ['pet'], sign: 'sparkles' },
  {
    id: 4,
    name: '真心话时间',
    text: '有一句话，一直没机会说出口……',
    themes: ['none'],
    picture: 'cafe',
    isHint: true,
  },
  {
    id: 5,
    name: '今日份自拍',
    text: '不修图的你也很好看',
    themes: ['self'],
    picture: 'sea',
    sign: 'sparkles',
  },
  { id: 6, name: '动起来', text: '打卡、约球、找搭子', themes: ['sport'] },
  { id: 7, name: '晚安电台', text: '睡前，把今天轻轻放下', themes: ['night'] },
]

export const circleOf = (id: number): Circle | undefined => circles.find((circle) => circle.id === id)

const common = ({ id, name, text, isHint }: Circle) => ({
  groupId: id,
  groupName: name,
  groupDesc: text,
  defaultDescType: isHint ? 'T' : '',
})
const cover = ({ id, themes, picture = themes[0] ?? 'none' }: Circle, side: number) =>
  pictureOf(picture, `circle${id}`, [side, side])

export const groupRefOf = (circle: Circle): PostGroupRef =>
  PostGroupRef.make({ ...common(circle), overflowImgUrl: cover(circle, 180) })

export const groupOf = (circle: Circle, postNum: number): PostGroup =>
  PostGroup.make({
    ...common(circle),
    groupPic: cover(circle, 480),
    tagIcon: circle.sign ? `posts/sign-${circle.sign}.svg` : '',
    postNum,
  })

export const groupDetailOf = (circle: Circle, postNum: number): GroupDetail =>
  GroupDetail.make({ ...common(circle), groupPic: cover(circle, 480), postNum, join: false })
