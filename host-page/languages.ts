export const languages = {
  '': 'The phone’s own',
  en: 'English',
  ru: 'Russian',
  pt: 'Portuguese',
  de: 'German',
  zh: 'Chinese',
  es: 'Spanish',
};
