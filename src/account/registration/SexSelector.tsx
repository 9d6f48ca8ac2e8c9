import { Asset } from '~/ui/pictures/Asset'
import css from './SexSelector.module.css'

interface Props {
  isMale: boolean
  onSelect: (isMale: boolean) => void
}

export function SexSelector({ isMale, onSelect }: Props) {
  const half = (male: boolean, label: string, icon: string) => {
    const chosen = male === isMale
    return (
      <label className={css.half} data-sex={male ? 'male' : 'female'} data-chosen={chosen}>
        <input type="radio" name="sex" checked={chosen} onChange={() => onSelect(male)} />
        <Asset name={`assets/images/common/${icon}${chosen ? '' : '_false'}.png`} width={20} height={20} />
        {label}
      </label>
    )
  }
  return (
    <div className={css.track} role="radiogroup" aria-label="性别">
      {half(true, '男生', 'icon_male_sel')}
      {half(false, '女生', 'icon_female_sel')}
    </div>
  )
}
