import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { isCompanionInfo, type PersonalInfo } from '../PersonalInfo'
import { userHomeLook } from '../userHomeLook'
import { Card } from './Card'
import css from './CertificationCard.module.css'

export function CertificationCard({ detail }: { detail: PersonalInfo }) {
  if (isCompanionInfo(detail)) return null
  return (
    <Card title="认证信息">
      <div className={css.items}>
        <Item kind="man" name="真人" passed={detail.headRealPeople} />
        <Item kind="name" name="实名" passed={detail.realName} />
      </div>
    </Card>
  )
}

function Item({ kind, name, passed }: { kind: 'man' | 'name'; name: string; passed: boolean }) {
  return (
    <div className={css.item}>
      <span className={css.tile} data-passed={passed}>
        <Asset
          name={userHomeLook().picture(`icon_home_real_${kind}_${passed ? 'yes' : 'no'}_ku`)}
          width={50}
          height={50}
          fallback={<Icon name={passed ? 'check' : 'person'} color="var(--white)" />}
        />
      </span>
      {name}
      {passed ? '已认证' : '未认证'}
    </div>
  )
}
