import { Headphones, Star, Trash2 } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Id, Sound } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { bindLabels, FAVORITE_SOUND_SLOTS } from '../../core/hotkeys/index.ts';
import { playSoundboardSound, toggleFavoriteSound } from '../../core/sounds/index.ts';
import { translate } from '../../core/translate.ts';
import { toast, Tooltip } from '../../shell/kit/index.ts';
import { EmojiGlyph } from '../../shell/members/EmojiGlyph.tsx';

interface SoundTileProps {
  sound: Sound;
  /** Of a favourite: its place among them, from 1. */
  slot: number | undefined;
  /** The sound that was just played: for a moment no other can be. */
  cooling: Id | null;
  canManage: boolean;
  onPlay(sound: Sound): void;
  onRemove(sound: Sound): void;
}

/** One sound of the soundboard. */
export function SoundTile({ sound, slot, cooling, canManage, onPlay, onRemove }: SoundTileProps) {
  const { id, name, emoji } = sound;
  const fav = slot !== undefined;
  return (
    <div className={joinClassNames('sound', cooling === id && 'cooling')}>
      <button
        type="button"
        aria-label={translate('{name} çal', { name })}
        aria-disabled={cooling !== null}
        className="play"
        onClick={() => cooling === null && onPlay(sound)}
      >
        <b>
          <EmojiGlyph value={emoji || '🔊'} size={24} />
        </b>
        <span className="truncate">{name}</span>
      </button>
      {fav && slot <= FAVORITE_SOUND_SLOTS && <Slot place={slot} />}
      <span className="tools">
        <Tool
          label={fav ? translate('Favorilerden çıkar') : translate('Favorilere ekle')}
          name={
            fav
              ? translate('{name} favorilerden çıkar', { name })
              : translate('{name} favorilere ekle', { name })
          }
          pressed={fav}
          onClick={() => toggleFavoriteSound(id)}
        >
          <Star size={16} fill={fav ? 'currentColor' : 'none'} aria-hidden />
        </Tool>
        <Tool
          label={translate('Yalnızca sen dinle')}
          name={translate('{name} önizle', { name })}
          onClick={() => previewSound(sound)}
        >
          <Headphones size={16} aria-hidden />
        </Tool>
        {canManage && (
          <Tool
            label={translate('Sil')}
            name={translate('{name} sil', { name })}
            danger
            onClick={() => onRemove(sound)}
          >
            <Trash2 size={16} aria-hidden />
          </Tool>
        )}
      </span>
    </div>
  );
}

/** To me alone. */
export const previewSound = ({ id, url, volume }: Sound): void =>
  void playSoundboardSound(id, url, volume).catch(() => toast.error(translate('Ses çalınamadı.')));

function Slot({ place }: { place: number }) {
  const keys = bindLabels(`sound${place}`).join('+');
  const label = keys
    ? translate('Kısayol: {keys}', { keys })
    : translate('{n}. favori: Tuş atamalarından kısayol verilebilir', { n: place });
  return (
    <Tooltip label={label}>
      <i>{place}</i>
    </Tooltip>
  );
}

interface ToolProps {
  label: string;
  /** Which of the many such buttons it is. */
  name: string;
  pressed?: boolean;
  danger?: boolean;
  onClick(): void;
  children: ReactNode;
}

const Tool = ({ label, name, pressed, danger, onClick, children }: ToolProps) => (
  <Tooltip label={label}>
    <button
      type="button"
      aria-label={name}
      aria-pressed={pressed}
      className={joinClassNames('kit-icon-button', danger && 'danger')}
      onClick={onClick}
    >
      {children}
    </button>
  </Tooltip>
);
