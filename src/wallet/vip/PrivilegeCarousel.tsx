import { useState } from 'react'
import { Carousel } from '~/ui/motion/Carousel'
import css from './PrivilegeCarousel.module.css'
import { PrivilegePicture } from './PrivilegePicture'
import type { VipPrivilege } from './VipCenterInfo'

interface Props {
  privileges: readonly VipPrivilege[]
  /** The type of the privilege to show first, if it is in the list. */
  startType: string
  /** Shows the next privilege after so many ms; missing where the user turns the pages. */
  turnAfter?: number
}

/** The privileges of members, one at a time. */
export function PrivilegeCarousel({ privileges, startType, turnAfter }: Props) {
  const [start] = useState(() =>
    Math.max(
      0,
      privileges.findIndex(({ type }) => type !== '' && type === startType),
    ),
  )
  const [shown, setShown] = useState(start)
  if (privileges.length === 0) return <p className={css.empty}>会员特权加载中</p>
  return (
    <section className={css.box} aria-label="会员特权">
      <Carousel
        start={start}
        turnAfter={turnAfter}
        turning={turnAfter !== undefined}
        onShow={setShown}
        slides={privileges.map((privilege) => (
          <div key={privilege.type} className={css.slide}>
            <div className={css.card}>
              <PrivilegePicture privilege={privilege} />
            </div>
            <h3>{privilege.title}</h3>
            <p>{privilege.remark || privilege.subTitle}</p>
          </div>
        ))}
      />
      {privileges.length > 1 && (
        <div className={css.dots}>
          {privileges.map(({ type }, index) => (
            <i key={type || index} data-on={index === shown} />
          ))}
        </div>
      )}
    </section>
  )
}
