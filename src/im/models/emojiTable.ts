/** The emoji of the chat's keyboard, in its order: name and picture. */
const keyboardPictures = [
  ['微笑', 'weixiao'],
  ['眨眼', 'zhayan'],
  ['调皮', 'tiaopi'],
  ['搞怪', 'gaoguai'],
  ['大笑', 'daxiao'],
  ['傻笑', 'shaxiao'],
  ['偷笑', 'touxiao'],
  ['嘿嘿', 'heihei'],
  ['笑哭', 'xiaoku'],
  ['笑喷', 'xiaopen'],
  ['无语', 'wuyu'],
  ['随便', 'suibian'],
  ['不屑', 'buxie'],
  ['白眼', 'baiyan'],
  ['抠鼻', 'koubi'],
  ['皱眉', 'zhoumei'],
  ['害怕', 'haipa'],
  ['气呼呼', 'qihuhu'],
  ['委屈', 'weiqu'],
  ['可怜', 'kelian'],
  ['大哭', 'daku'],
  ['鼻血', 'bixue'],
  ['色', 'se'],
  ['爱你', 'aini'],
  ['飞吻', 'feiwen'],
  ['示爱', 'shiai'],
  ['酷', 'ku'],
  ['老板', 'laoban'],
  ['你来呀', 'nilaiya'],
  ['吃瓜', 'chigua'],
  ['疑问', 'yiwen'],
  ['惊讶', 'jingya'],
  ['灵感', 'linggan'],
  ['耶', 'ye'],
  ['憋说话', 'bieshuohua'],
  ['真棒', 'zhenbang'],
  ['鄙视', 'bishi'],
  ['蔑视', 'mieshi'],
  ['骂人', 'maren'],
  ['投降', 'touxiang'],
  ['困了', 'kunle'],
  ['再见', 'zaijian'],
  ['鼓掌', 'guzhang'],
  ['赞', 'zan'],
  ['拜托', 'baituo'],
  ['抱拳', 'baoquan'],
  ['送你花', 'songhua'],
  ['666', 'sixsixsix'],
  ['加油', 'jiayou'],
  ['我不看', 'wobukan'],
  ['我不听', 'wobuting'],
  ['红包', 'hongbao'],
  ['礼物', 'liwu'],
] as const

const magicPictures = { 猜拳: 'icon_caiquan', 骰子: 'icon_shaizi' }

/** Animated expressions that come with a privilege. */
const privilegePictures = {
  约吗: 'yuema',
  等撩: 'dengliao',
  送花: 'songhua',
  么么哒: 'memeda',
  色眯眯: 'semimi',
  晚安: 'wanan',
  乞讨: 'qitao',
  耍酷: 'shuaku',
  在吗: 'zaima',
  太难了: 'tainanle',
  生气: 'shengqi',
  哈哈哈: 'hahaha',
  约架: 'yuejia',
  咬你: 'yaoni',
  挑衅: 'tiaoxin',
} as const

const code = (name: string) => `[${name}]`
const picture = (file: string) => `assets/images/emoji/${file}.png`
const entries = (pictures: Record<string, string>, prefix = '') =>
  Object.entries(pictures).map(([name, file]) => [code(name), picture(prefix + file)] as const)

export const keyboardEmojis = keyboardPictures.map(([name, file]) => [code(name), picture(file)] as const)

/** Every emoji code that a text may hold, such as "[微笑]", with its picture. */
export const emojiTable: ReadonlyMap<string, string> = new Map([
  ...keyboardEmojis,
  ...entries(magicPictures),
  ...entries(privilegePictures, 'expression_privilege_'),
  ...[1, 2, 3, 4, 5, 6].map((face) => [code(`骰子_${face}`), picture(`shaizi_${face}`)] as const),
])
