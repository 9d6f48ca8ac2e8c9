import { flag, int, list, record, text } from '~/core/record'
import type { Figure } from './tools/Figure'

const Card = record('Card', {
  userId: int(),
  nickname: text(),
  headPic: text(),
  age: int(),
  area: text(),
  vip: flag(),
  chatUp: flag(),
  mySign: text(),
  tagList: list(text()),
  thumbnails: list(text()),
})
const Page = record('Page', { list: list(Card), hasMore: flag(), offset: int() })

/** Gives the median time of a call of `work`, in microseconds. */
function time(work: () => unknown): number {
  const rounds: number[] = []
  for (let round = 0; round < 60; round++) {
    const start = process.hrtime.bigint()
    for (let i = 0; i < 50; i++) work()
    rounds.push(Number(process.hrtime.bigint() - start) / 50_000)
  }
  return rounds.sort((a, b) => a - b)[30] ?? 0
}

export async function run(): Promise<Figure[]> {
  const card = {
    userId: 10001,
    nickname: '小满今天也要早睡',
    headPic: 'user/head/10001.jpg',
    age: 24,
    area: '杭州',
    vip: 'True',
    chatUp: 'False',
    mySign: '想找人一起去看海',
    tagList: ['旅行', '电影', '做饭'],
    thumbnails: ['user/photo/1.jpg', 'user/photo/2.jpg'],
  }
  const answer = JSON.stringify({ list: Array(40).fill(card), hasMore: 'True', offset: 40 })
  const parsed: unknown = JSON.parse(answer)
  const parse = time(() => JSON.parse(answer))
  const read = time(() => Page.read(parsed))
  return [
    { name: 'Reading records against parsing their text', value: read / parse, unit: 'times', limit: 1.5 },
  ]
}
