import css from './AiMark.module.css'
import { Asset } from './Asset'

interface Props {
  /** The edition's picture. */
  name: string
  width?: number
  height?: number
  className?: string | undefined
}

/** Marks a companion. Nobody may take one for a person, so the word stands there when the picture is missing. */
export const AiMark = ({ name, width, height = 15, className }: Props) => (
  <Asset
    name={name}
    label="AI"
    width={width}
    height={height}
    className={className}
    fallback={<AiWord className={className} />}
  />
)

export const AiWord = ({ className = '' }: { className?: string | undefined }) => (
  <b className={`${css.word} ${className}`}>AI</b>
)
