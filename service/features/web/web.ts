import { readFileSync } from 'node:fs'
import { bodyText } from '../../call'
import { feature, open } from '../../feature'
import type { FileMaker } from '../../files'
import { agoText } from '../../people/presence'
import { SeededRandom } from '../../people/random'
import { textPage } from '../../textPage'
import { fillIn } from '../../webPage'
import { INVITE_REWARD, inviteCodeOf, invitedBy } from '../share/invites'
import { answerTo, type HelpTopic, helpTopics } from './helpTopics'
import { partyEndpoints } from './party'
import { pictureAddress } from './pictureAddress'
import { shopEndpoints } from './shop'

const DAY = 24 * 60 * 60_000

const types: Readonly<Record<string, string>> = {
  html: 'text/html; charset=utf-8',
  css: 'text/css; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
}

/** Serves the files of pages/. Each request reads them anew, so that a change shows at once. */
const page: FileMaker = ({ name }) => {
  const type = types[/^[\w-]+\.(\w+)$/.exec(name)?.[1] ?? '']
  if (!type) return null
  try {
    const text = readFileSync(new URL(`pages/${name}`, import.meta.url), 'utf8')
    return { type, bytes: Buffer.from(fillIn(text, { topics: topicLinks })) }
  } catch {
    return null
  }
}

function topicLinks(): string {
  const groups = new Map<string, [name: string, topic: HelpTopic][]>()
  for (const entry of Object.entries(helpTopics)) {
    groups.set(entry[1].group, [...(groups.get(entry[1].group) ?? []), entry])
  }
  const link = ([name, { title, words }]: [string, HelpTopic]) =>
    `<a href="help/${name}.html" data-text="${title} ${words.join(' ')}"><span class="words">${title}</span>{{glyph chevron-right}}</a>`
  return [...groups]
    .map(
      ([group, topics]) =>
        `<section class="card"><h2>${group}</h2><div class="rows">${topics.map(link).join('')}</div></section>`,
    )
    .join('')
}

/** The web pages that the app shows: an activity, invitations, coins, help, customer service. */
export const web = feature({
  endpoints: {
    ...partyEndpoints,
    ...shopEndpoints,

    'h5/invite/info': (call) => {
      const { me, world } = call
      const chance = new SeededRandom(me.id)
      const friends = me.hasPast ? chance.sample(world.residents(), 3) : []
      const before = friends.map((friend, i) => ({ friend, at: world.now() - (i * 9 + 2) * DAY }))
      const joined = [...invitedBy(world, me), ...before].sort((a, b) => b.at - a.at)
      return {
        code: inviteCodeOf(me),
        reward: INVITE_REWARD,
        friends: joined.map(({ friend: { nickname, headPic }, at }) => ({
          nickname,
          headPic: pictureAddress(call, headPic),
          time: `${agoText(world.now() - at)}加入`,
        })),
      }
    },

    /**
     * Answers a question to the customer service, also of somebody who cannot log in. Whoever writes more after an answer
     * does what it has asked for, or needs more than it: they don't read it again.
     */
    'h5/service/ask': open((call) => {
      const answer = answerTo(bodyText(call, 'text'))
      const { known } = call.body
      if (answer && !(Array.isArray(known) && known.includes(answer))) return { answer }
      const ticket = String(call.world.now()).slice(-8)
      return { answer: `已经记下来了，工单号 ${ticket}。我们会在一个工作日内处理，并用短信告诉你结果。` }
    }),
  },
  files: {
    'web/': page,
    'web/help/': (call) => {
      const topic = Object.hasOwn(helpTopics, call.name.replace(/\.html$/, ''))
        ? helpTopics[call.name.replace(/\.html$/, '')]
        : null
      return topic ? textPage(topic.title, topic.text, { asks: true })(call) : null
    },
    'web/party-rules.html': textPage(
      '灯会规则',
      `
# 怎么参加
每天可以点亮一盏灯，得到10金币。不需要连续，点满7盏为止。
# 集齐之后
第7盏灯亮起时，另送100金币，马上到账。
# 请注意
每个账号参加一次。用多个账号反复领取的，金币会被收回。`,
    ),
  },
  help: (
    url,
  ) => `Web pages for the app; ${url}web/actions.html has a button for each thing that a page can ask for
  in the app: ${url}webview?url=${encodeURIComponent(`${url}web/actions.html`)}`,
})
