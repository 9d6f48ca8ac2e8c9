import { Asset } from '~/ui/pictures/Asset'
import css from './SignatureCard.module.css'

export function SignatureCard({ text }: { text: string }) {
  if (text.trim() === '') return null
  return (
    <section className={css.card} aria-label="个性签名">
      <Asset name="assets/images/user_home/ic_my_wish_heart.png" width={30} height={30} />
      <p className={css.text}>{text.trim()}</p>
    </section>
  )
}
