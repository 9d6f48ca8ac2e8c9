import { type ReactNode, useId } from 'react'
import { textLength } from '~/core/characters'
import { isFemaleGender, isMaleGender } from '~/core/gender'
import { typing } from '~/ui/controls/typing'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { AiDefaultHeadView } from './AiDefaultHeadView'
import css from './formViews.module.css'

/** The sign beside a field that has to be filled in. */
const mustMark = <Asset name="assets/images/ai/ic_ai_must_snow.png" width={10} height={10} label="必填" />

export const AiFormCard = ({ children }: { children: ReactNode }) => (
  <section className={css.card}>{children}</section>
)

export const AiSectionTitle = ({ title, required }: { title: string; required?: boolean }) => (
  <h2 className={css.title}>
    {required && mustMark}
    {title}
  </h2>
)

export const AiFieldLabel = ({ label, required }: { label: string; required?: boolean | undefined }) => (
  <span className={css.label}>
    {required && mustMark}
    {label}
  </span>
)

export const AiTextCounter = ({ text, max }: { text: string; max: number }) => (
  <span className={css.count} aria-hidden="true">
    {textLength(text)}/{max}
  </span>
)

interface InputProps {
  label: string
  value: string
  maxLength: number
  onChange: (text: string) => void
  required?: boolean
}

/** A field of one line, behind its label. */
export const AiProfileInputRow = ({ label, value, maxLength, onChange, required }: InputProps) => (
  <label className={css.row}>
    <AiFieldLabel label={label} required={required} />
    <input
      type="text"
      className={css.input}
      placeholder="请输入"
      autoComplete="off"
      aria-label={label}
      value={value}
      {...typing(value, onChange, maxLength)}
    />
    {label === '昵称' && <AiTextCounter text={value} max={maxLength} />}
  </label>
)

/** A field of two lines, below its label. */
export const AiProfileTextBlock = ({ label, value, maxLength, onChange }: InputProps) => (
  <label className={css.block}>
    <AiFieldLabel label={label} />
    <textarea
      className={css.area}
      rows={2}
      placeholder="请输入"
      aria-label={label}
      value={value}
      {...typing(value, onChange, maxLength, (text) => text.replaceAll('\n', ''))}
    />
    <AiTextCounter text={value} max={maxLength} />
  </label>
)

interface PickerProps {
  label: string
  value: string
  required?: boolean
  onTap: () => void
}

/** A row that shows the user's choice, and opens the choice at a tap. */
export function AiPickerRow({ label, value, required, onTap }: PickerProps) {
  const shown = value.trim()
  return (
    <button type="button" className={css.row} onClick={onTap}>
      <AiFieldLabel label={label} required={required} />
      <span className={shown ? css.value : css.placeholder}>{shown || '请选择'}</span>
      <Icon name="forward" size={14} color="var(--color-icon)" />
    </button>
  )
}

/** Lets the user choose the companion's sex. `onChange` gets "Male" or "Female". */
export function AiGenderRow({ sex, onChange }: { sex: string; onChange: (sex: string) => void }) {
  const name = useId()
  const option = (label: string, value: string, selected: boolean) => (
    <label className={css.option}>
      <input type="radio" name={name} checked={selected} onChange={() => onChange(value)} />
      {label}
    </label>
  )
  return (
    <div className={css.row} role="radiogroup" aria-label="性别">
      <AiFieldLabel label="性别" required />
      <span className={css.options}>
        {option('男', 'Male', isMaleGender(sex))}
        {option('女', 'Female', isFemaleGender(sex))}
      </span>
    </div>
  )
}

export function AiHeadAvatar({ picture }: { picture: string }) {
  const url = picture.trim()
  return (
    <span className={css.head}>
      {url ? (
        <NetworkImageView
          url={url}
          width={116}
          height={116}
          radius="50%"
          placeholder={<AiDefaultHeadView />}
          errorView={<AiDefaultHeadView />}
        />
      ) : (
        <AiDefaultHeadView />
      )}
    </span>
  )
}

const steps = ['基础资料', '个性信息', '人物简介']

export const AiStepIndicator = ({ step }: { step: number }) => (
  <ol className={css.steps}>
    {steps.map((label, at) => (
      <li
        key={label}
        className={at <= step ? css.reached : undefined}
        aria-current={at === step ? 'step' : undefined}
      >
        {at > 0 && <Icon name="forward" size={12} color="var(--color-icon)" />}
        <b className={css.number}>{at + 1}</b>
        {label}
      </li>
    ))}
  </ol>
)
