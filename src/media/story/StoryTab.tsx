import { StoryTheaterHome } from './StoryTheaterHome'

/** The main tab "音频" with the stories. */
export default function StoryTab() {
  return <StoryTheaterHome showTitleHeader ownBackground />
}
