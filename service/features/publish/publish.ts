import sharp from 'sharp'
import { parseBool, parseInt } from '~/core/json'
import { PostPicture } from '~/feed/models/Post'
import { MAX_PICTURES } from '~/feed/publish/PublishForm'
import { PublishPostResult } from '~/feed/publish/publishApi'
import { bodyText, type Call, CODE, ownKey, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { allPosts, type StoredPost } from '../posts/allPosts'
import { circleOf } from '../posts/groups'
import { praise } from '../posts/praise'
import { IMPROPER_WORD, refuseLong } from '../safety/safety'
import { rewards } from '../welfare/rewards'
import { drawRealPersonTips } from './drawRealPersonTips'

const REVIEW_MS = 4000
/** How long after its review a post gets its first like, and how long after each like the next. */
const LIKED_AFTER_MS = 9000
const FIRST_LIKES = 3

/** Takes new posts, reviews them, and lets people like them. */
export const publish = feature({
  endpoints: {
    'social/post/pubPost': async (call) => {
      const content = bodyText(call, 'content')
      const pictures = bodyText(call, 'pics').split(',').filter(Boolean)
      const [video, cover] = [bodyText(call, 'videoUrl'), bodyText(call, 'videoCover')]
      if (pictures.length === 0 && !(video && cover)) throw refuse(CODE.badRequest, '请先选择图片或者视频')
      if (pictures.length > MAX_PICTURES) throw refuse(CODE.badRequest, `最多只能选择${MAX_PICTURES}张图片`)
      if (content.includes(IMPROPER_WORD)) {
        return PublishPostResult.write(
          PublishPostResult.make({
            failText: [IMPROPER_WORD],
            failPicList: pictures.slice(0, 1),
            message: '内容涉嫌违规，请修改后重新发布',
          }),
        )
      }
      refuseLong(content, 1000)
      const city = bodyText(call, 'city')
      const location = bodyText(call, 'location')
      for (const place of [city, location]) refuseLong(place, 60)
      const groupId = parseInt(call.body.groupId)
      const post = allPosts(call.world).add(
        {
          authorId: call.me.id,
          content,
          pictures: await Promise.all(
            pictures.map(async (key) =>
              PostPicture.make({ pic: await sized(call, key), headRealPeople: isReal(call) }),
            ),
          ),
          film: video ? { video: ownKey(call, video), cover: await sized(call, cover) } : null,
          groupId: circleOf(groupId) ? groupId : 0,
          city,
          location,
          time: call.world.now(),
        },
        { reviewed: false },
      )
      rewards(call.world).pay(call.me.id)
      setTimeout(() => review(call, post), REVIEW_MS).unref()
      return PublishPostResult.write(PublishPostResult.make({ result: true }))
    },
  },
  files: { 'cdn/config/app/image_publish_real_tips.png': () => svg(drawRealPersonTips()) },
  help: () => `New posts
  everybody else sees a post after ${REVIEW_MS / 1000} seconds, and soon somebody likes it
  a text with ${IMPROPER_WORD} is refused, and the first picture with it`,
})

/** Whether the author is in the picture: the author says so, and has a checked portrait. */
const isReal = ({ body, me }: Call) => parseBool(body.headRealPeople) && me.realPerson

/** The address of an uploaded picture, with its size; refuses a file that is no picture. */
async function sized(call: Call, key: string): Promise<string> {
  const file = call.world.objects.get(ownKey(call, key))
  const size = await sharp(file?.bytes)
    .metadata()
    .catch(() => null)
  if (!size) throw refuse(CODE.badRequest, '图片无法读取，请重新上传')
  return `${key}?w=${size.width}&h=${size.height}`
}

function review({ world, me }: Call, post: StoredPost): void {
  post.reviewed = true
  const readers = [...world.people.values()].filter(
    ({ kind, hasPast, sex }) => kind === 'human' && hasPast && sex !== me.sex,
  )
  for (let i = 0; i < FIRST_LIKES; i++) {
    const reader = readers[(post.id * 7 + i * 3) % readers.length]
    const like = () => reader && allPosts(world).get(post.id) && praise(world, post, reader)
    setTimeout(like, LIKED_AFTER_MS * (i + 1)).unref()
  }
}
