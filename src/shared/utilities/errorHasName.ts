/** Goes by the name, since errors arrive here from other realms and, in actions, as plain records. */
export function errorHasName(error: unknown, name: string): boolean {
  return typeof error === 'object' && error !== null && (error as Error).name === name;
}
