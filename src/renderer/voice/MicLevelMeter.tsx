import { type RefObject, useEffect, useRef } from 'react';
import { joinClassNames } from '../core/classes.ts';
import { translate } from '../core/translate.ts';
import { voiceEvents } from '../core/voice/index.ts';
import './mic-level-meter.css';

interface MicLevelMeterProps {
  /** Marks from which level on a voice is let through. */
  showThreshold?: boolean;
  /** In dB; without it the mark follows what the microphone's gate really uses. */
  threshold?: number;
  className?: string;
  height?: number;
}

const LOWEST_DB = -80;
/** How much of the old level stays when it sinks. */
const DECAY = 0.82;
/** What nobody sees isn't drawn: the hum of a quiet room would be a new picture with each report. */
const LEAST_SEEN = 0.005;
/** Whoever plays sees the window from the corner of an eye: then only one report in so many is drawn. */
const REPORTS_BESIDE = 4;

/** Where a level in dB stands between silence (0) and full scale (1). */
const meterLevel = (db: number): number => Math.min(1, Math.max(0, 1 - db / LOWEST_DB));

/** What the microphone hears now, and whether the others hear it too. */
export function MicLevelMeter({ showThreshold, threshold, className, height = 6 }: MicLevelMeterProps) {
  const meter = useRef<HTMLDivElement>(null);
  const bar = useRef<HTMLElement>(null);
  const mark = useRef<HTMLElement>(null);
  useLevel(meter, bar);
  useThreshold(mark, threshold);
  return (
    <div
      ref={meter}
      role="meter"
      aria-label={translate('Mikrofon seviyesi')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={0}
      className={joinClassNames('mic-level', className)}
      style={{ height }}
    >
      <span>
        <i ref={bar} />
      </span>
      {showThreshold && <b ref={mark} />}
    </div>
  );
}

/** Written past React: it changes many times a second, and nothing else changes with it. */
function useLevel(meter: RefObject<HTMLElement | null>, bar: RefObject<HTMLElement | null>) {
  useEffect(() => {
    let shown = 0;
    let drawn = 0;
    let said = { level: -1, open: false };
    let reports = 0;
    return voiceEvents.subscribe((db, open) => {
      if (document.hidden || !meter.current || !bar.current) return;
      const level = meterLevel(db);
      shown = level > shown ? level : shown * DECAY + level * (1 - DECAY);
      reports += 1;
      const isFirst = said.level < 0;
      if (!isFirst && !document.hasFocus() && open === said.open && reports % REPORTS_BESIDE) return;
      const next = shown < LEAST_SEEN ? 0 : shown;
      if (Math.abs(next - drawn) >= LEAST_SEEN) {
        drawn = next;
        bar.current.style.translate = `${(drawn - 1) * 100}%`;
      }
      if (said.open === open && Math.abs(level - said.level) < 0.01) return;
      said = { level, open };
      meter.current.toggleAttribute('data-open', open);
      meter.current.ariaValueNow = String(Math.round(level * 100));
      meter.current.ariaValueText = `${Math.round(db)} dB · ${
        open ? translate('Ses algılandı') : translate('Eşiğin altında')
      }`;
    });
  }, [meter, bar]);
}

function useThreshold(mark: RefObject<HTMLElement | null>, fixed: number | undefined) {
  useEffect(() => {
    const put = (db: number) => {
      mark.current?.style.setProperty('left', `${(meterLevel(db) * 100).toFixed(1)}%`);
    };
    if (fixed !== undefined) return put(fixed);
    return voiceEvents.subscribe((_level, _open, threshold) => {
      if (!document.hidden) put(threshold);
    });
  }, [mark, fixed]);
}
