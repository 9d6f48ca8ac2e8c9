import { NavBar } from '~/ui/controls/NavBar'
import css from './ListenPagerPage.module.css'
import { StoryTheaterHome } from './StoryTheaterHome'

/** The stories on a page of their own. */
export default function ListenPagerPage() {
  return (
    <div className={css.page}>
      <NavBar title="听故事" clear />
      <StoryTheaterHome showTitleHeader={false} ownBackground={false} />
    </div>
  )
}
