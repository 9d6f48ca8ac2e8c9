import type { ImContent } from '~/platform/im'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { resultPictures } from '../fate/fate'

type Answers = readonly string[] | ((person: Person) => readonly string[])

/** Answers by the words of a message. The first match counts, so questions stand before small talk. */
const byWords: readonly (readonly [words: RegExp, answers: Answers])[] = [
  [/转账|借钱|红包|打钱|投资/, ['谈钱就不好玩啦，平台也提醒过不要转账', '钱的事我不聊哦，换个话题？']],
  [/微信|vx|qq|手机号|联系方式|加个/i, ['先在这里多聊聊吧，熟了再说', '我一般都在这儿，你找我就能找到']],
  [/叫什么|怎么称呼|名字/, ({ nickname }) => [`叫我${nickname}就好，你呢`, `${nickname}，好记吧`]],
  [
    /哪里人|在哪|哪个城市|哪儿|老家/,
    ({ city, hometown }) =>
      city === hometown
        ? [`我就在${city}，从小在这儿长大`, `${city}，你也在这边吗`]
        : [`我在${city}，你呢`, `老家${hometown}，现在在${city}`],
  ],
  [
    /工作|上班|职业|做什么的|干什么的/,
    ({ profession }) => [
      `我是${profession}，忙起来连水都忘了喝`,
      `${profession}，听起来怎么样？你是做什么的`,
    ],
  ],
  [/收入|工资|赚多少|有房|有车/, ['这个嘛，等我们熟一点再说', '够吃够喝，还能养活自己的爱好']],
  [/身高|多高/, ({ height }) => [`${height}，穿鞋再高一点点`, `${height}，你呢`]],
  [/多大|年龄|几岁|哪年的|星座/, ['资料里写着呢，你猜猜看准不准', '先说你的，我再告诉你']],
  [
    /单身|对象|男朋友|女朋友|结婚|谈过/,
    ['现在一个人，不着急，想遇到合适的', '要不是一个人，怎么有空陪你聊天'],
  ],
  [
    /爱好|兴趣|喜欢什么|喜欢做|平时/,
    ({ tags }) => [
      `看标签就知道啦：${tags.slice(0, 2).join('、')}，你呢`,
      '一个人待着也能玩一天，你平时喜欢做什么',
    ],
  ],
  [
    /周末|明天|今晚|放假|有空吗|有时间/,
    ['应该有空，你有什么好主意', '还没安排，想先睡到自然醒，然后出门走走'],
  ],
  [
    /见面|见一面|出来|约|咖啡|一起去/,
    ['可以呀，先多聊几天，然后挑个热闹的地方', '慢慢来，不着急，先说说你想去哪'],
  ],
  [/喜欢你|想你|爱你|在一起|做我/, ['你对谁都这么说吗', '先多聊聊嘛[偷笑]', '被你说得有点不好意思了']],
  [/电话|语音|视频|通话/, ['好呀，等我找个安静的地方', '现在有点吵，晚点打给我']],
  [/照片|自拍|看看你|长什么样/, ['相册里有哦，去看看', '等我找一张好看的']],
  [/好看|漂亮|可爱|帅|美女|气质/, ['谢谢夸奖，今天心情都变好了', '嘴这么甜，是不是吃糖了', '你也很好看呀']],
  [/吃饭|吃了|饿|好吃|火锅|奶茶|做饭|夜宵/, ['还没呢，你有什么推荐', '刚吃完，有点撑', '说得我都饿了']],
  [/猫|狗|宠物/, ['我也喜欢！有照片吗，快给我看看', '朋友家有一只，每次去都舍不得走']],
  [/旅行|旅游|去玩|海边|爬山|露营/, ['下一站想去海边，你去过最喜欢的地方是哪里', '带上我吧，我负责拍照']],
  [/电影|追剧|音乐|唱歌|小说|游戏|看书/, ['最近有什么推荐吗，我正好闹剧荒', '这个我也喜欢，你最近在看什么']],
  [/运动|健身|跑步|减肥|瑜伽/, ['我也在坚持，虽然有时候靠意念', '下次一起呀，有人陪就不会偷懒']],
  [
    /累|加班|压力|烦|难过|不开心|失眠|生病|感冒/,
    ['辛苦啦，先喝口水，慢慢跟我说', '抱抱，今天早点休息好不好', '怎么啦，我听着呢'],
  ],
  [/下雨|天气|好冷|好热|降温/, ['是呀，出门记得带伞', '这种天气最适合窝在家里聊天']],
  [/晚安|睡了|困了/, ['晚安，做个好梦[微笑]', '早点休息呀，明天再聊', '晚安～被子盖好']],
  [/早安|早上好|早啊/, ['早呀，吃早饭了吗', '早上好！今天也要开心']],
  [/再见|拜拜|先忙|回头聊/, ['去忙吧，回头聊', '拜拜～']],
  [/在吗|在不在|忙吗|干嘛|干什么呢/, ['在的在的', '在呢，刚忙完', '在，正好想找人说说话']],
  [
    /你好|哈喽|哈啰|嗨|hi\b|hello|认识/i,
    ({ nickname }) => [`你好呀，我是${nickname}`, '哈喽，终于等到你来打招呼', '嗨～今天过得怎么样'],
  ],
  [/谢谢|感谢/, ['不客气呀', '跟我还客气什么']],
  [/对不起|抱歉|不好意思/, ['没事没事', '这有什么，别放在心上']],
  [/傻|笨|滚|讨厌|烦人|骗子/, ['好好说话嘛', '哼，不理你三秒钟']],
  [/哈哈|嘿嘿|笑死|hhh/i, ['哈哈哈哈', '你笑点也太低了吧', '被你传染了']],
  [/^.?(?:嗯|哦|好|行|是|ok|对).{0,2}$/i, ['那说说你吧，今天有什么开心的事', '你是不是在忙呀', '嗯嗯']],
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

/** Answers to the picture of a fate calculation that has matched the two. */
const toAMatch = ['我们的缘分这么高呀，聊聊看？', '原来你就是我的有缘人', '测得还挺准的，你平时喜欢做什么']

const fromTheOfficial = [
  '收到啦，我们会尽快处理。着急的话，可以在“我的”页面联系客服',
  '谢谢你的反馈！提醒一下：不要向任何人透露验证码，也不要给陌生人转账',
  '在的。账号、充值和举报的问题，都可以在“我的”页面找到客服',
]

/** Chooses what the people who live in the service say. Nobody says the same twice in a row. */
class Replies {
  readonly #random = new SeededRandom(11)
  /** What each speaker has said last to each listener. */
  readonly #last = new Map<string, string>()

  constructor(private readonly world: World) {}

  to(heard: ImContent, { from, to }: { from: Person; to: number }): string {
    const pair = `${from.id} ${to}`
    const isResult = heard.kind === 'image' && resultPictures(this.world).has(heard.remoteUrl)
    const possible = isResult ? toAMatch : answersTo(heard, from)
    const answers = possible.filter((answer) => answer !== this.#last.get(pair))
    const answer = this.#random.pick(answers.length > 0 ? answers : toAnything)
    this.#last.set(pair, answer)
    return answer
  }
}

export const replies = perWorld((world) => new Replies(world))

function answersTo(heard: ImContent, person: Person): readonly string[] {
  if (person.kind === 'official') return fromTheOfficial
  if (heard.kind === 'image') return ['拍得真好看', '这是在哪里呀', '存下来了']
  if (heard.kind === 'voice') return ['你的声音很好听', '再说一句嘛', '听到啦']
  if (heard.kind === 'custom') {
    return heard.fields.type === 'Gift'
      ? ['哇，谢谢你的礼物，太破费了', '收到礼物啦，开心一整天']
      : ['收到啦', '好呀']
  }
  const text = heard.kind === 'text' ? heard.text : ''
  const answers = byWords.find(([words]) => words.test(text))?.[1] ?? toAnything
  return typeof answers === 'function' ? answers(person) : answers
}
