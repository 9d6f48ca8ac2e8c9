export function mascot(mood?: 'happy' | 'asleep' | 'sad' | 'wink'): string
