// `npm run build`: the app in dist/, for the service that the settings in the environment name.
import { build } from './prepare.mjs'

await build()
console.log('The app is in dist/')
