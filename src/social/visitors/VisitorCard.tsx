import { isFemaleGender } from '~/core/gender'
import { openPersonalHome } from '~/profile/public'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './VisitorCard.module.css'
import type { VisitorItem } from './VisitorItem'

const pictures = 'assets/images/common'

export function VisitorCard({ visitor }: { visitor: VisitorItem }) {
  const { nickName, area, visitTime, visitCount } = visitor
  const female = isFemaleGender(visitor.sex)
  const noPortrait = <Asset name={`${pictures}/logo_placeholder_medium.png`} width="100%" />
  return (
    <button type="button" className={css.row} onClick={() => void openPersonalHome(visitor.userId)}>
      <NetworkImageView
        url={visitor.headPic}
        width={70}
        height={70}
        radius={8}
        placeholder={noPortrait}
        errorView={noPortrait}
      />
      <span className={css.who}>
        <span className={css.name}>
          <b>{nickName || '未知用户'}</b>
          {visitor.headRealPeople && (
            <Asset name={`${pictures}/icon_real_people_home_page.png`} width={16} height={16} label="真人" />
          )}
        </span>
        <span className={css.tags}>
          <span className={css.age} data-female={female}>
            <Asset
              name={`${pictures}/icon_sex_${female ? 'female' : 'male'}.png`}
              width={10}
              height={10}
              label={female ? '女' : '男'}
            />
            {visitor.age || null}
          </span>
          {area && (
            <span className={css.area}>
              <Asset name={`${pictures}/icon_location.png`} width={11} height={11} />
              <span>{area}</span>
            </span>
          )}
        </span>
        <span className={css.time}>{visitTime}</span>
      </span>
      <span className={css.count}>第{visitCount}次</span>
    </button>
  )
}
