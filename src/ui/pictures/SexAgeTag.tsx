import { isMaleGender } from '~/core/gender'
import { Asset } from './Asset'

/** A small pill with somebody's sex and age; nothing when one of them is unknown. */
export function SexAgeTag({ sex, age }: { sex: string; age: number }) {
  if (!sex || !age) return null
  const male = isMaleGender(sex)
  return (
    <span
      style={{
        display: 'inline-flex',
        flex: 'none',
        gap: 2,
        alignItems: 'center',
        height: 16,
        padding: '0 6px',
        borderRadius: 8,
        background: male ? '#EFF8FF' : '#FFEEF5',
        color: male ? '#39B3EA' : '#FF7BB0',
        fontSize: 10,
        lineHeight: 1,
      }}
    >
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
