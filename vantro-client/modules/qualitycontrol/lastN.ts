export const LAST_N_UNLIMITED = -1;

/** How many videos at most, where the conference's options don't say. */
export const DEFAULT_LAST_N = 20;
