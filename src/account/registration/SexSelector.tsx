import { Asset } from '~/ui/pictures/Asset'
import css from './SexSelector.module.css'

interface Props {
  isMale: boolean
  onSelect: (isMale: boolean) => void
  labels: { readonly male: string; readonly female: string }
  /** The folder with the pictures of the two sexes. */
  folder: string
  /** Shows two separate buttons rather than the halves of a track. */
  apart?: boolean
}

export function SexSelector({ isMale, onSelect, labels, folder, apart = false }: Props) {
  const half = (sex: 'male' | 'female') => {
    const chosen = isMale === (sex === 'male')
    return (
      <label className={css.half} data-sex={sex} data-chosen={chosen}>
        <input type="radio" name="sex" checked={chosen} onChange={() => onSelect(sex === 'male')} />
        <Asset name={`${folder}icon_${sex}_sel${chosen ? '' : '_false'}.png`} width={20} height={20} />
        {labels[sex]}
      </label>
    )
  }
  return (
    <div className={css.track} data-apart={apart} role="radiogroup" aria-label="性别">
      {half('male')}
      {half('female')}
    </div>
  )
}
