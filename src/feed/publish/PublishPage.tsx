import { perEdition } from '~/core/editions'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { Asset } from '~/ui/pictures/Asset'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import type { PostGroup } from '../models/PostGroup'
import { addMedia } from './addMedia'
import { HighlightTextField } from './HighlightTextField'
import { MediaGrid } from './MediaGrid'
import { hintOf } from './PublishForm'
import css from './PublishPage.module.css'
import { LocationRow } from './place/LocationRow'
import { pickLocation } from './place/pickLocation'
import { RealPersonRow } from './RealPersonRow'
import { showTopicSheet } from './topic/showTopicSheet'
import { ChosenTopic, TopicChips } from './topic/TopicChips'
import { type PublishStart, usePublishForm } from './usePublishForm'

const MAX_TEXT = 1000

const background = perEdition({
  common: 'assets/images/dynamic_publish/bg_main_top_quilo.webp',
  nolo: 'packages/brand_nolo/assets/images/common/bg_main_top.webp',
})

/** The page for writing a post: words with pictures or a film, a topic and a place. */
export default function PublishPage(start: PublishStart) {
  const { signal } = usePage()
  const { form, topics, publish, publishing, leave } = usePublishForm(start)
  const { content, refusedWords, images, preparing, film, topic, place, city, headRealPeople } =
    useWatch(form)
  const offered = useWatch(topics)
  const [add] = useGuarded(() => addMedia(form, signal))
  const [locate, locating] = useGuarded(() => pickLocation(form, signal))
  const chooseTopic = ({ groupId, groupName }: PostGroup) =>
    form.change({ topic: { id: groupId > 0 ? groupId : null, name: groupName } })
  const [showTopics] = useGuarded(async () => {
    if (!(await topics.askFor()) || signal.aborted) return
    const chosen = await showTopicSheet(topics.state, signal)
    if (chosen) chooseTopic(chosen)
  })

  return (
    <div className={css.page}>
      <Asset name={background()} className={css.background} />
      <NavBar title="发布动态" clear onBack={() => void leave()} />
      <div className={css.form}>
        <TopicChips topics={offered} onMore={() => void showTopics()} onChoose={chooseTopic} />
        <HighlightTextField
          text={content}
          onChange={(content) => form.change({ content })}
          hint={hintOf(topic, offered)}
          maxLength={MAX_TEXT}
          markedWords={refusedWords}
        />
        {topic?.name && <ChosenTopic name={topic.name} onRemove={() => form.change({ topic: null })} />}
        <MediaGrid
          images={images}
          film={film}
          preparing={preparing}
          onAdd={() => void add()}
          onRemove={(gone) => form.change({ images: images.filter((image) => image !== gone) })}
          onRemoveFilm={() => form.change({ film: null })}
        />
        <RealPersonRow on={headRealPeople} onChange={(headRealPeople) => form.change({ headRealPeople })} />
        <LocationRow
          text={place?.location || city}
          locating={locating}
          onChoose={() => void locate()}
          onClear={() => form.change({ place: null, city: '' })}
        />
        <Button
          wide
          className={css.publish}
          busy={publishing}
          busyText="发布中..."
          disabled={preparing || (images.length === 0 && !film)}
          onClick={() => void publish()}
        >
          立即发布
        </Button>
      </div>
      <p className={css.rules}>
        尊敬的用户，您发布的内容须遵守相关法律法规和社区规则，请严格遵守相关规定，以免违规。
      </p>
    </div>
  )
}
