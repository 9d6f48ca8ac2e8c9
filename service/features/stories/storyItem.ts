import { StoryItem } from '~/media/story/StoryItem'
import type { Call } from '../../call'
import { dayOf } from '../../dates'
import { OFFICIAL } from '../../people/people'
import { SeededRandom } from '../../people/random'
import { listeners } from './Listeners'
import type { ToldStory } from './toldStories'

const DAY = 86_400_000

/** A story as lists show it to the user; the subtitles come when the story is opened. */
export function storyItem({ world, me }: Call, story: ToldStory | undefined): StoryItem | null {
  if (!story) return null
  const random = new SeededRandom(story.id)
  const all = listeners(world)
  const listening = all.heardBy(me.id).find(({ storyId }) => storyId === story.id)
  const position = Math.min(listening?.position ?? 0, story.ms)
  const byAI = story.id % 3 === 0
  const author = byAI ? null : random.pick(world.residents())
  const published = dayOf(world.now() - random.between(2, 60) * DAY)
  return StoryItem.make({
    audioId: story.id,
    audioTitle: story.title,
    audioDesc: story.intro,
    audioCoverUrl: `stories/${story.fileName}.webp`,
    audioFileUrl: `stories/${story.fileName}.mp3`,
    audioDuration: Math.round(story.ms / 1000),
    tags: story.tags,
    likeCount: random.between(90, 2600) + all.likesOf(story.id),
    playCount: random.between(800, 68_000) + all.playsOf(story.id),
    playEnd: listening?.ended ?? false,
    lastPlayDuration: position,
    remainingDuration: listening ? Math.floor((story.ms - position) / 1000) : 0,
    liked: all.likedBy(me.id).includes(story.id),
    // A report about the story goes to its author, or to the official account.
    authorId: author?.id ?? OFFICIAL,
    authorNickname: author?.nickname ?? '故事小助手',
    authorHeadpic: author?.headPic ?? '',
    publishStatus: 'Published',
    audioStatusStr: '已发布',
    publishStartTime: published,
    createTime: published,
    createByAI: byAI,
  })
}
