import { openAntiFraudGuide, openPlatformRules } from '~/call/safetyLinks'
import { callSession } from '~/call/state/CallSessionNotifier'
import { antiFraudGuideTitle, platformRulesTitle } from '~/call/state/safetyNotice'
import { TemplateRichTextView } from '~/im/views/TemplateRichTextView'
import { usePage } from '~/navigation/usePage'
import { useWatch } from '~/ui/useWatch'
import css from './CallMessages.module.css'

/** The service's messages during the call; the newest stays in sight. */
export function CallMessages() {
  const messages = useWatch(callSession, (session) => session.messages)
  return (
    <div className={css.area}>
      <div className={css.list} role="log">
        {messages.map(({ template, text }, index) => (
          <p key={index} className={css.message}>
            {template ? (
              <TemplateRichTextView template={template} fontSize={12} lineHeight={1.333} />
            ) : (
              <SafetyNotice text={text} />
            )}
          </p>
        ))}
      </div>
    </div>
  )
}

/** The notice above the messages. The titles of two pages in its text are links to them. */
function SafetyNotice({ text }: { text: string }) {
  const { signal } = usePage()
  const links = new Map([
    [antiFraudGuideTitle(), openAntiFraudGuide],
    [platformRulesTitle(), openPlatformRules],
  ])
  return (
    <strong>
      {text.split(new RegExp(`(${[...links.keys()].join('|')})`)).map((part, index) => {
        const open = links.get(part)
        return open ? (
          <button key={index} type="button" className={css.link} onClick={() => open(signal)}>
            {part}
          </button>
        ) : (
          part
        )
      })}
    </strong>
  )
}
