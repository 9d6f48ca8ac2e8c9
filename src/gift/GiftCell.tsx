import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './GiftCell.module.css'
import { GiftCornerTags } from './GiftCornerTags'
import { GiftPicture } from './GiftPicture'

interface Props {
  name: string
  /** The price in coins. */
  price: number
  picture: string
  /** The signs in the gift's corner as the service writes them; see `parseCornerTags`. */
  tags?: string
  selected: boolean
  onTap: () => void
}

/** A gift in the grid from which the user chooses. */
export function GiftCell({ name, price, picture, tags = '', selected, onTap }: Props) {
  return (
    <button type="button" className={css.cell} aria-pressed={selected} onClick={onTap}>
      <GiftPicture url={picture} width={66} height={54} className={css.picture} />
      <span className={css.name}>{name}</span>
      <span className={css.price}>
        <Asset
          name="assets/images/common/icon_coin.png"
          width={12}
          height={12}
          label="金币"
          fallback={<Icon name="coin" size={12} color="var(--color-gold)" />}
        />
        {price}
      </span>
      {tags && (
        <span className={css.corner}>
          <GiftCornerTags tags={tags} />
        </span>
      )}
    </button>
  )
}
