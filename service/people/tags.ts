/** What people can say about themselves, in groups. */
export const tagGroups: readonly (readonly [name: string, tags: readonly string[]])[] = [
  ['我的性格', ['爱笑', '慢热', '真诚', '乐观', '细心', '有耐心', '健谈', '善于倾听']],
  ['我的生活', ['早睡早起', '夜猫子', '会做饭', '猫奴', '狗派', '咖啡', '奶茶续命', '火锅爱好者', '手工']],
  [
    '我的爱好',
    [
      '爱旅行',
      '徒步',
      '电影迷',
      '爱读书',
      '音乐控',
      '吉他',
      '羽毛球',
      '跑步',
      '露营',
      '摄影',
      '桌游',
      '看展',
      '追剧',
    ],
  ],
]

export const allTags: readonly string[] = tagGroups.flatMap(([, tags]) => tags)

const opposites = [
  ['早睡早起', '夜猫子'],
  ['猫奴', '狗派'],
  ['慢热', '健谈'],
] as const

/** Leaves out tags that nobody would choose beside another of the list. */
export const withoutOpposites = (tags: readonly string[]): string[] =>
  tags.filter((tag) => !opposites.some(([one, other]) => tag === other && tags.includes(one)))
