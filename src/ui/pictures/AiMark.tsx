import css from './AiMark.module.css'
import { Asset } from './Asset'

interface Props {
  /** The name of the edition's picture. */
  name: string
  width?: number
  height?: number
  className?: string | undefined
}

/**
 * The mark of an AI companion. When the picture is missing, a word stands there, so that nobody takes a companion for a
 * person.
 */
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
