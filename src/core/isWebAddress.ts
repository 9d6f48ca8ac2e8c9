/** Whether a text is an address of http or https. Other addresses could run code inside the app. */
export const isWebAddress = (text: string): boolean => /^https?:\/\/[^/\s]/i.test(text) && URL.canParse(text)
