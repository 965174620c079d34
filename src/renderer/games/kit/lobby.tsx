/** What a table shows before its game: who sits where, what will be played, and how. */
import { Bot, LogOut, Play, X } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import type { AnyGameState, BotLevel, GameSeat } from '../../../domain/games/common.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Button, IconButton } from '../../shell/kit/index.ts';
import { FeltTable } from './FeltTable.tsx';
import type { Act } from './game.ts';
import { useBotLevel } from './players.ts';
import { SeatAvatar } from './seats.tsx';

interface GameLobbyProps {
  state: AnyGameState;
  act: Act;
  /** The game's name in capitals. */
  title: string;
  /** Who can play, and for what. */
  subtitle: string;
  /** Above the title. */
  art?: ReactNode;
  /** The seats in the order in which they are shown; by number when not given. */
  places?: readonly number[];
  columns?: number;
  /** The size of the players' pictures. */
  faces?: number;
  /** In the corner of a seat's card: the colour of its team. */
  mark?(seat: number): ReactNode;
  /** Under a seat's card. */
  note?(seat: number): ReactNode;
  /** So many have to sit before it can start, and the sentence that says so. */
  least: { count: number; text: string };
  /** `OptionToggleGroup`s. */
  options?: ReactNode;
  /** Above the rules. */
  about?: ReactNode;
  rules: readonly string[];
  /** Offers to fill all empty seats with computers. */
  canFill?: boolean;
  /** No computer can sit here. */
  peopleOnly?: boolean;
  /** Beside the start button. */
  actions?: ReactNode;
  /** Of the table. */
  className?: string;
}

export function GameLobby({
  state: { seats, me },
  act,
  title,
  subtitle,
  art,
  places = [...seats.keys()],
  columns = 2,
  faces,
  mark,
  note,
  least,
  options,
  about,
  rules,
  canFill = false,
  peopleOnly = false,
  actions,
  className,
}: GameLobbyProps) {
  const [level, setLevel] = useBotLevel();
  const isSeated = me.seat !== null;
  const taken = seats.filter(Boolean).length;
  const addComputer = (seat: number) => act({ op: 'add_bot', seat, level });
  return (
    <>
      <FeltTable className={joinClassNames('game-lobby', className)}>
        {art}
        <h3 className="felt-caps">{title}</h3>
        <p>{subtitle}</p>
        <div className="places" style={{ '--columns': columns } as CSSProperties}>
          {places.map((place) => (
            <div key={place}>
              {mark?.(place)}
              <LobbySeatCard
                seat={seats[place] ?? null}
                me={place === me.seat}
                size={faces}
                seated={isSeated}
                onSit={() => act({ op: 'sit', seat: place })}
                onAddBot={peopleOnly ? undefined : () => addComputer(place)}
                onRemoveBot={() => act({ op: 'remove_bot', seat: place })}
              />
              {note?.(place)}
            </div>
          ))}
        </div>
        <div className="options">
          {options}
          {isSeated && !peopleOnly && (
            <OptionToggleGroup
              label={translate('Bilgisayar')}
              value={level}
              options={(['easy', 'normal'] as const).map((value) => ({ value, label: levelName(value) }))}
              onChange={setLevel}
            />
          )}
        </div>
        {about}
        <ul className="rules">
          {rules.map((rule) => (
            <li key={rule}>{rule}</li>
          ))}
        </ul>
      </FeltTable>
      <div className="game-bar">
        <span className="grow">
          {taken < least.count ? least.text : translate('{n} oyuncu hazır.', { n: taken })}
        </span>
        {isSeated ? (
          <>
            {actions}
            {canFill && taken < seats.length && (
              <IconButton
                label={translate('Boş koltuklara bilgisayar')}
                onClick={() => seats.forEach((seat, place) => seat || addComputer(place))}
              >
                <Bot size={18} aria-hidden />
              </IconButton>
            )}
            <IconButton label={translate('Masadan kalk')} onClick={() => act({ op: 'leave' })}>
              <LogOut size={18} aria-hidden />
            </IconButton>
            <Button data-main size="sm" disabled={taken < least.count} onClick={() => act({ op: 'start' })}>
              <Play size={16} aria-hidden />
              {translate('Başlat')}
            </Button>
          </>
        ) : (
          <Button data-main size="sm" disabled={taken === seats.length} onClick={() => act({ op: 'sit' })}>
            {translate('Masaya otur')}
          </Button>
        )}
      </div>
    </>
  );
}

const levelName = (level: BotLevel): string =>
  level === 'easy' ? translate('Kolay') : translateWithContext('bilgisayar', 'Orta');

interface LobbySeatCardProps {
  seat: GameSeat | null;
  /** This is my seat. */
  me: boolean;
  /** Of the picture. */
  size?: number;
  /** I sit somewhere. */
  seated: boolean;
  onSit(): void;
  /** Without it the seat is for people only. */
  onAddBot?(): void;
  onRemoveBot(): void;
}

function LobbySeatCard({ seat, me, size, seated, onSit, onAddBot, onRemoveBot }: LobbySeatCardProps) {
  if (seat) {
    return (
      <div className={joinClassNames('place', me && 'mine')}>
        <SeatAvatar userId={seat.user} size={size} me={me} sub={seat.bot && levelName(seat.bot)} />
        {seat.bot && seated && (
          <button
            type="button"
            className="out"
            aria-label={translate('Bilgisayarı kaldır')}
            onClick={onRemoveBot}
          >
            <X size={14} aria-hidden />
          </button>
        )}
      </div>
    );
  }
  if (!seated) {
    return (
      <button type="button" className="place free sit" onClick={onSit}>
        {translate('Otur')}
      </button>
    );
  }
  if (!onAddBot) return <div role="img" aria-label={translate('Boş koltuk')} className="place free" />;
  return (
    <button type="button" className="place free" onClick={onAddBot}>
      <Bot size={20} aria-hidden />
      {translate('Bilgisayar ekle')}
    </button>
  );
}

interface OptionToggleGroupProps<Value extends string | number | boolean> {
  label: string;
  value: Value;
  options: readonly { value: Value; label: ReactNode }[];
  onChange(value: Value): void;
  disabled?: boolean;
}

/** One option of a game: its choices in a row, the present one in gold. */
export const OptionToggleGroup = <Value extends string | number | boolean>({
  label,
  value,
  options,
  onChange,
  disabled,
}: OptionToggleGroupProps<Value>) => (
  <div role="group" aria-label={label} className="option">
    <span>{label}</span>
    <span>
      {options.map((option) => (
        <button
          key={String(option.value)}
          type="button"
          aria-pressed={option.value === value}
          disabled={disabled}
          onClick={() => option.value !== value && onChange(option.value)}
        >
          {option.label}
        </button>
      ))}
    </span>
  </div>
);
