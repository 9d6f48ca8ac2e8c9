import type { SexType } from './registrationApi'

/** Used when the service suggests no nickname. */
const builtIn = {
  MALE: ['阳光男孩', '温柔绅士', '暖心大叔', '元气少年'],
  FEMALE: ['甜美女孩', '温柔小姐', '可爱萌妹', '元气少女'],
}

const below = (end: number) => Math.floor(Math.random() * end)

export function builtInNickname(sex: SexType): string {
  const names = builtIn[sex]
  return `${names[below(names.length)]}${below(9999)}`
}
