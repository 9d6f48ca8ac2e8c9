import { WelcomePage } from '~/account/consent/WelcomePage'
import { startAfterConsent } from './afterConsent'
import { hideSplashScreen } from './splash'

/** Gives the first page the rest of the start, which only this folder knows. */
export default function WelcomeRoute() {
  return <WelcomePage startAfterConsent={startAfterConsent} hideSplashScreen={hideSplashScreen} />
}
