import { isMaleGender } from '~/core/gender'
import { Asset } from './Asset'
import css from './SexAgeTag.module.css'

/** A small pill with somebody's sex and age; draws nothing when one of them is unknown. */
export function SexAgeTag({ sex, age }: { sex: string; age: number }) {
  if (!sex || !age) return null
  const male = isMaleGender(sex)
  return (
    <span className={`${css.tag} ${male ? css.male : css.female}`}>
      <Asset
        name={`assets/images/common/icon_sex_${male ? 'male' : 'female'}.png`}
        width={10}
        height={10}
        label={male ? '男' : '女'}
      />
      {age}
    </span>
  )
}
