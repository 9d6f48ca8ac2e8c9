import type { Sex } from '../../people/Person'
import { SeededRandom } from '../../people/random'

const starts = [
  '温柔的',
  '早起的',
  '爱笑的',
  '认真的',
  '慢悠悠的',
  '追风的',
  '会唱歌的',
  '晒太阳的',
  '有点甜的',
  '不怕冷的',
]
const ends: Record<Sex, readonly string[]> = {
  Female: ['小鹿', '云朵', '栀子', '橘猫', '月亮', '蜜桃', '海棠', '铃兰', '小满', '雪梨'],
  Male: ['松树', '海风', '青山', '小熊', '骑士', '鲸鱼', '灯塔', '阿远', '白杨', '船长'],
}

/** Makes a nickname that nobody has; after 20 tries a nickname with a number at its end. */
export function randomNickname(sex: Sex, taken: ReadonlySet<string>): string {
  const random = new SeededRandom(Math.floor(Math.random() * 2 ** 31))
  for (let i = 0; i < 20; i++) {
    const nickname = random.pick(starts) + random.pick(ends[sex])
    if (!taken.has(nickname)) return nickname
  }
  return random.pick(starts) + random.pick(ends[sex]) + random.between(10, 9999)
}
