import { currentEdition } from '~/core/editions'

/** Gives the views the colours of the current edition, as the custom properties of tokens.css. */
export function applyTheme(): void {
  const { colors } = currentEdition().brand
  const values = {
    '--color-primary': colors.primary,
    '--color-primary-deep': colors.deep,
    '--gradient-start': colors.gradientStart,
    '--gradient-end': colors.gradientEnd,
  }
  for (const [name, value] of Object.entries(values)) document.documentElement.style.setProperty(name, value)
}
