/** The voice engine. The page loads this file late and reaches it only through the facade in `core/voice`. */
import { VoiceEngine } from './voice-engine.ts';

export const voice = new VoiceEngine();
