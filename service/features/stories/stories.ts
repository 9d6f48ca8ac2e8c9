import { parseInt } from '~/core/json'
import {
  PlayStartResult,
  StoryCategoryItem,
  StoryHomeAnswer,
  StoryLikeResult,
  StoryListResponse,
} from '~/media/story/StoryApi'
import { StoryItem } from '~/media/story/StoryItem'
import { stories as allStories, storyCategories } from '../../../art/stories/index.mjs'
import { bodyText, type Call, CODE, pageOf, refuse } from '../../call'
import { feature } from '../../feature'
import { listeners } from './Listeners'
import { storyItem } from './storyItem'
import { storyMedia, toldStories } from './toldStories'

const TAKEN_DOWN = 2201
/** How many stories a page holds: few enough that the recommended ones come in two pages. */
const PAGE = 8
const RECENT = 5

const itemsOf = async (call: Call, ids: readonly number[]) => {
  const told = await toldStories()
  return ids.flatMap((id) => storyItem(call, told.get(id)) ?? [])
}

async function listOf(call: Call, ids: readonly number[], more: Partial<StoryListResponse> = {}) {
  const { items, offset, hasMore } = pageOf(call, ids, PAGE)
  const list = await itemsOf(call, items)
  return StoryListResponse.write(
    StoryListResponse.make({ list, offset: offset + items.length, hasMore, ...more }),
  )
}

const heard = ({ world, me }: Call) =>
  listeners(world)
    .heardBy(me.id)
    .map(({ storyId }) => storyId)

/** Audio stories, which the build has read aloud, and how far each user has heard them. */
export const stories = feature({
  endpoints: {
    'video/audio/category/homeInfo': () =>
      StoryHomeAnswer.write(
        StoryHomeAnswer.make({
          categoryList: storyCategories.map(({ id, name }) =>
            StoryCategoryItem.make({ categoryId: id, categoryName: name }),
          ),
        }),
      ),

    'video/audio/audioInfo': async (call) => {
      const told = (await toldStories()).get(storyOf(call))
      const item = storyItem(call, told)
      if (!item || !told) throw refuse(TAKEN_DOWN, '该内容已下架')
      return StoryItem.write({ ...item, subtitle: told.subtitle })
    },

    'video/audio/recomList': async (call) => {
      // The list takes a story of each category in turn.
      const mixed = allStories.map(({ id }) => id).sort((a, b) => (a % 100) - (b % 100) || a - b)
      return listOf(call, mixed, { playHisList: await itemsOf(call, heard(call).slice(0, RECENT)) })
    },
    'video/audio/category/pageListByCategory': (call) => {
      const category = storyCategories.find(({ id }) => id === parseInt(call.body.categoryId))
      return listOf(call, category?.stories.map(({ id }) => id) ?? [])
    },
    'video/audio/user/likedList': (call) => listOf(call, listeners(call.world).likedBy(call.me.id)),
    'video/audio/user/playHisList': (call) => listOf(call, heard(call)),

    'video/audio/user/like': (call) =>
      StoryLikeResult.write({ liked: listeners(call.world).toggleLike(call.me.id, knownStory(call)) }),

    'video/audio/user/playStart': (call) =>
      PlayStartResult.write({
        playLogId: listeners(call.world).begin(
          call.me.id,
          knownStory(call),
          parseInt(call.body.playDuration),
        ),
      }),
    'video/audio/user/playing': (call) => note(call, false),
    'video/audio/user/playStop': (call) => note(call, false),
    'video/audio/user/playEnd': (call) => note(call, true),
  },
  files: { 'cdn/stories/': ({ name }) => storyMedia(name) },
  help: (url) => `Stories
  ${url}story-player/9 has been taken down.`,
})

const storyOf = ({ body }: Call) => parseInt(body.audioId)

function knownStory(call: Call): number {
  const id = storyOf(call)
  if (!allStories.some((story) => story.id === id)) throw refuse(TAKEN_DOWN, '该内容已下架')
  return id
}

/** Notes how far the user has come. Only the end of a story may be reported without the id from its beginning. */
function note(call: Call, ended: boolean) {
  const storyId = knownStory(call)
  const all = listeners(call.world)
  const logId = bodyText(call, 'playLogId')
  if (!(ended && logId === '') && !all.isOpen(logId, call.me.id, storyId)) {
    throw refuse(CODE.badRequest, '播放记录不存在')
  }
  all.note(call.me.id, { storyId, position: parseInt(call.body.playDuration), ended })
  return null
}
