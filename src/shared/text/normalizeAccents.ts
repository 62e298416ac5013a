/** Lets a search for "Jerome" find "Jérôme". */
export const normalizeAccents = (text: string) =>
  text.normalize('NFD').replace(/[\u0300-\u036f]/g, '');
