import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { emojiTable, keyboardEmojis } from '~/im/models/emojiTable'
import { TabPager } from '~/ui/controls/TabPager'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { SECOND_TAP_MS, useMeantTaps } from '~/ui/useMeantTaps'
import css from './EmojiPanel.module.css'

const folder = 'assets/images/emoji/'
const animated = ['[猜拳]', '[骰子]']
const tabs = [
  { label: '表情', picture: `${folder}icon_emoji_normal.png` },
  { label: '动态表情', picture: `${folder}icon_emoji_animation.png` },
]

interface Props {
  onPick: (code: string) => void
  onPickAnimated: (code: string) => void
  onDelete: () => void
  onSend: () => void
  /** Called when a letter was typed, so that the text field gets the focus. */
  onWrite: () => void
}

/** The panel with emoji, which opens in place of the keyboard. */
export function EmojiPanel({ onPick, onPickAnimated, onDelete, onSend, onWrite }: Props) {
  const [tab, setTab] = useState(0)
  const panel = useRef<HTMLDivElement>(null)
  const isMeant = useMeantTaps(SECOND_TAP_MS)
  // The panel takes the focus, so that users of a real keyboard can go on typing after each click.
  useEffect(() => panel.current?.focus({ preventScroll: true }), [])

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.target !== event.currentTarget || event.ctrlKey || event.metaKey || event.altKey) return
    if (event.key === 'Enter') onSend()
    else if (event.key === 'Backspace') onDelete()
    else if (event.key.length === 1 || event.key === 'Process') return onWrite()
    else return
    event.preventDefault()
  }
  return (
    <section
      ref={panel}
      className={css.panel}
      aria-label="表情"
      tabIndex={-1}
      onKeyDown={onKeyDown}
      // A click in the panel leaves the focus where it is.
      onMouseDown={(event) => event.preventDefault()}
      // The panel comes under the finger that has opened it, and takes no second tap.
      onClickCapture={(event) => isMeant || event.stopPropagation()}
    >
      <div className={css.pages}>
        <TabPager
          selected={tab}
          onSelect={setTab}
          pages={[
            () => (
              <div className={css.emojis}>
                {keyboardEmojis.map(([code, picture]) => (
                  <button type="button" key={code} aria-label={code} onClick={() => onPick(code)}>
                    <Asset name={picture} width={28} height={28} fallback={code} />
                  </button>
                ))}
              </div>
            ),
            () => (
              <div className={css.animated}>
                {animated.map((code) => (
                  <button type="button" key={code} aria-label={code} onClick={() => onPickAnimated(code)}>
                    <span>
                      <Asset name={emojiTable.get(code) ?? ''} width={50} height={50} fallback={code} />
                    </span>
                  </button>
                ))}
              </div>
            ),
          ]}
        />
      </div>
      <div className={css.bar}>
        <div className={css.tabs} role="tablist">
          {tabs.map(({ label, picture }, index) => (
            <button
              type="button"
              role="tab"
              key={label}
              aria-label={label}
              aria-selected={index === tab}
              onClick={() => setTab(index)}
            >
              <Asset name={picture} width={28} height={28} fallback={label} />
            </button>
          ))}
        </div>
        <button type="button" className={css.delete} aria-label="删除" onClick={onDelete}>
          <Icon name="backspace" size={24} />
        </button>
      </div>
    </section>
  )
}
