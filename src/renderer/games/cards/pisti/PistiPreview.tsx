/*
 * Shows a fan of three fixed cards as the preview.
 */
import { CardFanPreview } from '../../kit/playing-cards/index.ts';

export const PistiPreview = () => <CardFanPreview cards={['Jc', '7d', '7s']} />;
