/** Only http and https: other addresses could run code inside the app. */
export const isWebAddress = (text: string): boolean => /^https?:\/\/[^/\s]/i.test(text) && URL.canParse(text)
