/*
 * Starts the gallery without waiting for the fonts and translations, which load beside it.
 */
import { registerRootComponent } from 'expo';
import { initTranslations } from '../../src/localization';
import { loadFonts } from '../../src/shared/meldo-ui-kit/typography';
import { Gallery } from './Gallery';

void loadFonts();
void initTranslations();
registerRootComponent(Gallery);
