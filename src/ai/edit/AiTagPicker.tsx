import { showValidatedInputDialog } from '~/ui/dialogs/ValidatedInputDialog'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { safeApi } from '../aiRobotApi'
import { type AiCharacterForm, MAX_TAGS, type TagCategory, withoutCommas } from './AiCharacterForm'
import css from './AiTagPicker.module.css'
import { AiFormCard } from './formViews'

interface Kind {
  readonly title: string
  readonly required: boolean
  /**
   * The title of the dialog in which the user adds a tag of their own, and how long a tag may be; null when the user
   * can't add any.
   */
  readonly custom: { readonly title: string; readonly maxLength: number } | null
}
const kinds: Readonly<Record<TagCategory, Kind>> = {
  character: { title: '性格标签', required: true, custom: { title: '自定义性格标签', maxLength: 4 } },
  speakStyle: { title: '语言风格', required: true, custom: null },
  hobby: { title: '兴趣爱好', required: false, custom: { title: '自定义兴趣标签', maxLength: 6 } },
}

interface Props {
  form: AiCharacterForm
  category: TagCategory
  /** The page's signal. */
  signal: AbortSignal
}

/** Lets the user choose up to three tags of a kind. */
export function AiTagPicker({ form, category, signal }: Props) {
  const chosen = useWatch(form, (state) => state.tags[category])
  const options = useWatch(form, (state) => state.tagOptions[category])
  const { title, required, custom } = kinds[category]
  return (
    <AiFormCard>
      <h2 className={css.title}>
        {required && <em className={css.must}>*</em>}
        {title}（{chosen.length}/{MAX_TAGS}）
      </h2>
      <div className={css.tags}>
        {options.map((tag) => (
          <button
            type="button"
            key={tag}
            className={css.tag}
            aria-pressed={chosen.includes(tag)}
            onClick={() => form.toggleTag(category, tag)}
          >
            {tag}
          </button>
        ))}
        {custom && (
          <button
            type="button"
            className={css.custom}
            onClick={() => void askCustomTag(form, category, custom, signal)}
          >
            <Icon name="add" size={14} />
            自定义
          </button>
        )}
      </div>
    </AiFormCard>
  )
}

async function askCustomTag(
  form: AiCharacterForm,
  category: TagCategory,
  { title, maxLength }: NonNullable<Kind['custom']>,
  signal: AbortSignal,
): Promise<void> {
  if (!form.hasRoomFor(category)) return
  const check = async (text: string) => {
    const tag = withoutCommas(text)
    if (tag === '') return false
    await safeApi.checkText({ text: tag }, { signal })
    return true
  }
  const tag = await showValidatedInputDialog({ title, maxLength, check, signal })
  if (tag && !signal.aborted) form.addCustomTag(category, tag)
}
