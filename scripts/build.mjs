// `npm run build`: the app in dist/, for the service that the settings in the environment name.
import { build, install } from './prepare.mjs'

await install()
await build('--only-app')
console.log('The app is in dist/')
