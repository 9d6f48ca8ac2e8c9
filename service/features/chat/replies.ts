import type { ImContent } from '~/platform/im'
import type { Person } from '../../people/Person'
import type { SeededRandom } from '../../people/random'

type Answers = readonly string[] | ((person: Person) => readonly string[])

/** The first line whose words occur in the message answers it. */
const byWords: readonly (readonly [RegExp, Answers])[] = [
  [/晚安|睡了|困了/, ['晚安，做个好梦[微笑]', '早点休息呀，明天再聊', '晚安～被子盖好']],
  [/早安|早上好|早啊/, ['早呀，吃早饭了吗', '早上好！今天也要开心']],
  [/在吗|在不在|有空/, ['在的在的', '在呢，刚忙完', '在，怎么啦']],
  [
    /你好|哈喽|嗨|hi|hello/i,
    (person) => [`你好呀，我是${person.nickname}`, '哈喽，终于等到你来打招呼', '嗨～今天过得怎么样'],
  ],
  [
    /哪里人|在哪|哪个城市|城市/,
    (person) => [`我在${person.city}，你呢`, `老家${person.hometown}，现在在${person.city}`],
  ],
  [/工作|上班|职业|做什么的/, (person) => [`我是${person.profession}，你呢`, '刚下班，终于可以喘口气了']],
  [
    /爱好|喜欢什么|平时|周末/,
    (person) => [`平时嘛……${person.tags.slice(0, 2).join('、')}，你呢`, '周末一般睡到自然醒，然后出门走走'],
  ],
  [/多大|年龄|几岁/, ['哈哈，资料里写着呢', '先猜猜看？']],
  [/吃饭|吃了|饿|好吃|火锅/, ['还没呢，你有什么推荐', '刚吃完，有点撑', '说得我都饿了']],
  [/照片|自拍/, ['相册里有哦，去看看', '等我找一张好看的']],
  [/电话|语音|视频/, ['好呀，等我找个安静的地方', '现在有点吵，晚点打给我']],
  [/喜欢你|想你|在一起|约/, ['先多聊聊嘛[偷笑]', '你对谁都这么说吗', '慢慢来，不着急']],
  [/哈哈|笑死|嘿嘿/, ['哈哈哈哈', '你笑点也太低了吧', '被你传染了']],
  [/谢谢|感谢/, ['不客气呀', '跟我还客气什么']],
  [/再见|拜拜|先忙/, ['去忙吧，回头聊', '拜拜～']],
  [/[?？吗呢]\s*$/, ['嗯……让我想想', '你先说，我再告诉你', '这个问题问得好', '应该是吧，你觉得呢']],
]

const toAnything = [
  '真的吗，多说一点',
  '然后呢',
  '有意思，我也这么觉得',
  '嗯嗯，我在听',
  '今天风很舒服，适合聊天',
  '和你聊天时间过得好快',
  '哈哈，你真会说',
  '那你后来怎么办的',
]

const fromTheOfficial = [
  '收到啦，我们会尽快处理。着急的话，可以在“我的”页面联系客服',
  '谢谢你的反馈！提醒一下：不要向任何人透露验证码，也不要给陌生人转账',
  '在的。账号、充值和举报的问题，都可以在“我的”页面找到客服',
]

export function replyTo(heard: ImContent, person: Person, random: SeededRandom): string {
  if (person.kind === 'official') return random.pick(fromTheOfficial)
  if (heard.kind === 'image') return random.pick(['拍得真好看', '这是在哪里呀', '存下来了'])
  if (heard.kind === 'voice') return random.pick(['你的声音很好听', '再说一句嘛', '听到啦'])
  if (heard.kind === 'custom') {
    return heard.fields.type === 'Gift' ? '哇，谢谢你的礼物，太破费了' : random.pick(['收到啦', '好呀'])
  }
  const text = heard.kind === 'text' ? heard.text : ''
  const answers = byWords.find(([words]) => words.test(text))?.[1] ?? toAnything
  return random.pick(typeof answers === 'function' ? answers(person) : answers)
}
