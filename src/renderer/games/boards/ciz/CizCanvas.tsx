/*
 * Draws the picture on two stacked canvases and turns the pointer of the drawer into strokes.
 * Pointer events go to the pen, which gets `act` to send with, and each new piece is painted on
 * the upper canvas at once. A finished stroke moves into the echo, where it stays until the
 * server's strokes confirm it, the drawing changes or its time runs out. The lower canvas is
 * painted from the state alone. Both use the same measured size, and points are kept in
 * thousandths of the board, so they don't depend on it.
 */
import { type PointerEvent, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type CizState, type Stroke, strokePointCount } from '../../../../domain/games/ciz.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { TEXT_FIELD } from '../../../core/hands.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, useTimers } from '../../kit/index.ts';
import { useCizTool } from './ciz-tool.ts';
import { LivePen } from './live-pen.ts';
import { CIZ_PAPER, paintStroke, strokeConfirmed } from './strokes.ts';

/** In pixels of the page. */
interface BoardSize {
  w: number;
  h: number;
  dpr: number;
}

const MOST_PIXELS = 2;
/** What the server hasn't shown by then was refused. */
const ECHO_MS = 3000;

/**
 * The board. What the server has lies below; above it lie my own strokes until the server shows them, so that a line
 * follows the pen however slow the network is.
 */
export function CizCanvas({ s, act }: { s: CizState; act: Act }) {
  const board = useRef<HTMLDivElement>(null);
  const overlay = useRef<HTMLCanvasElement>(null);
  const size = useBoardSize(board);
  const base = useBaseLayer(s, size);
  const [tool] = useCizTool();
  const [pen] = useState(() => new LivePen());
  const mayDraw = s.me.drawing === true && s.phase === 'drawing';
  const [echo, setEcho] = useEcho(s, mayDraw);
  const later = useTimers();
  // Echoed strokes are taken off too, before the server has counted them. With 1000 allowed, 900
  // used and 60 points in the echo, the next stroke may have 40.
  const inkLeft = s.ink_max - s.ink - echo.reduce((sum, stroke) => sum + strokePointCount(stroke), 0);

  // Paints the upper layer from scratch: a canvas loses its picture when its width or height is
  // set, and a stroke that left the echo has to vanish. As a layout effect it runs before the
  // browser shows the empty canvas.
  useLayoutEffect(() => {
    const surface = surfaceOf(overlay.current, size);
    if (!surface) return;
    surface.clearRect(0, 0, size.w, size.h);
    for (const stroke of [...echo, pen.stroke]) paintStroke(surface, stroke, 0, size.w, size.h);
  }, [size, echo, pen, mayDraw, s.turn_id]);

  // What wasn't sent by the end of the turn never is.
  useLayoutEffect(() => () => pen.drop(), [pen, mayDraw, s.turn_id]);

  // While the pen is down the key does nothing, so a stroke in progress isn't mixed up with an
  // undo.
  useUndoKey(mayDraw && s.strokes.length > 0, () => pen.isDown || act({ op: 'undo' }));

  // Starts at the last point, so that a move costs one piece and not the whole stroke again.
  const paintNewest = () => {
    const surface = surfaceOf(overlay.current, size);
    if (surface) paintStroke(surface, pen.stroke, strokePointCount(pen.stroke) - 1, size.w, size.h);
  };
  const begin = (event: PointerEvent) => {
    // Only the main button draws, and a second finger can't start a stroke while the first one
    // holds the pen.
    if (!mayDraw || event.button !== 0 || inkLeft <= 0 || pen.isDown) return;
    // With the capture, moves and the release still arrive here once the pointer has left the
    // board.
    board.current!.setPointerCapture(event.pointerId);
    pen.begin(event.pointerId, tool, pointOn(board.current!, event), inkLeft, act);
    paintNewest();
  };
  const move = (event: PointerEvent) => {
    if (!pen.isHeldBy(event.pointerId) || !size.w) return;
    if (pen.moveTo(pointOn(board.current!, event), size)) paintNewest();
  };
  const end = (event: PointerEvent) => {
    // A release also ends the capture, so this handler is called for both events; the check lets
    // through only the pointer that holds the pen.
    if (!pen.isHeldBy(event.pointerId)) return;
    const stroke = pen.end();
    setEcho((strokes) => [...strokes, stroke]);
    // Removed by identity, so the same object has to stay in the echo. If it was confirmed
    // earlier, the filter finds nothing.
    later(() => setEcho((strokes) => strokes.filter((kept) => kept !== stroke)), ECHO_MS);
  };

  const pixels = { width: Math.round(size.w * size.dpr), height: Math.round(size.h * size.dpr) };
  return (
    <>
      <div
        ref={board}
        role="img"
        aria-label={s.me.drawing ? translate('Çizim alanı') : translate('Çizim')}
        className={joinClassNames('paper', mayDraw && 'mine', tool.eraser && 'erasing')}
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={end}
        onPointerCancel={end}
        onLostPointerCapture={end}
      >
        <canvas ref={base} {...pixels} />
        <canvas ref={overlay} {...pixels} />
      </div>
      {mayDraw && inkLeft <= 0 && (
        <p role="status" className="no-ink">
          {translate('Çizim sınırı doldu: geri al ya da temizle')}
        </p>
      )}
    </>
  );
}

/**
 * A whole number from 0 to 1000: 150 px into a board of 400 gives 375, and 20 px before its edge
 * gives 0.
 */
const clampThousandth = (share: number): number => Math.round(1000 * Math.min(1, Math.max(0, share)));

/** Beyond an edge the line runs along it. */
function pointOn(board: Element, { clientX, clientY }: PointerEvent): [number, number] {
  const { left, top, width, height } = board.getBoundingClientRect();
  return [clampThousandth((clientX - left) / width), clampThousandth((clientY - top) / height)];
}

/** Null while there is nothing to paint on. */
function surfaceOf(canvas: HTMLCanvasElement | null, { w, dpr }: BoardSize): CanvasRenderingContext2D | null {
  const surface = w ? (canvas?.getContext('2d') ?? null) : null;
  // Sets the scale instead of multiplying it, so repeated calls don't add up, and all painting can
  // count in pixels of the page.
  surface?.setTransform(dpr, 0, 0, dpr, 0, 0);
  return surface;
}

function useBoardSize(board: RefObject<HTMLElement | null>): BoardSize {
  const [size, setSize] = useState<BoardSize>({ w: 0, h: 0, dpr: 1 });
  useLayoutEffect(() => {
    const measure = () => {
      const w = Math.round(board.current!.clientWidth);
      // A screen with a ratio of 3 is drawn with 2: a board 600 wide gets a canvas of 1200 by 900.
      const dpr = Math.min(MOST_PIXELS, window.devicePixelRatio || 1);
      // Returning the known object for an unchanged width keeps React from rendering, and the
      // effects that depend on the size from painting again.
      setSize((known) => (known.w === w ? known : { w, h: Math.round((w * 3) / 4), dpr }));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(board.current!);
    return () => observer.disconnect();
  }, [board]);
  return size;
}

/** Paints the server's strokes: only what is new, as long as they only grow. */
function useBaseLayer(s: CizState, size: BoardSize): RefObject<HTMLCanvasElement | null> {
  const canvas = useRef<HTMLCanvasElement>(null);
  // What the canvas shows now. It is a ref because noting it mustn't cause another render.
  const painted = useRef<{ turn: number; rev: number; w: number; count: number; points: number }>(undefined);
  const { strokes, rev, turn_id: turn } = s;
  useLayoutEffect(() => {
    const surface = surfaceOf(canvas.current, size);
    if (!surface) return;
    const { w, h } = size;
    const last = painted.current;
    // The last painted stroke may have become longer since, so its points are compared as well.
    // Another turn, `rev` or width, or fewer strokes or points, means starting over from blank
    // paper.
    const isGrown =
      last?.turn === turn &&
      last.rev === rev &&
      last.w === w &&
      strokes.length >= last.count &&
      (last.count === 0 || strokePointCount(strokes[last.count - 1]!) >= last.points);
    if (!isGrown) {
      surface.fillStyle = CIZ_PAPER;
      surface.fillRect(0, 0, w, h);
    }
    const from = isGrown ? last : { count: 0, points: 0 };
    strokes.forEach((stroke, place) => {
      // With 3 strokes painted, the last up to 10 points, and 4 there now, the third goes on from
      // point 10 and the fourth starts at 0. Older ones are skipped.
      if (place >= from.count - 1) paintStroke(surface, stroke, place < from.count ? from.points : 0, w, h);
    });
    const points = strokes.length ? strokePointCount(strokes.at(-1)!) : 0;
    painted.current = { turn, rev, w, count: strokes.length, points };
  }, [strokes, rev, turn, size]);
  return canvas;
}

/** My finished strokes that the server hasn't shown yet. */
function useEcho(s: CizState, mayDraw: boolean) {
  const [echo, setEcho] = useState<Stroke[]>([]);
  const [seen, setSeen] = useState(s);
  // Adjusted while rendering, so that no frame shows a stroke both confirmed and in the echo.
  // Setting `seen` is what ends the repetition.
  if (seen !== s) {
    const isSameDrawing = mayDraw && seen.rev === s.rev && seen.turn_id === s.turn_id;
    const left = isSameDrawing ? echo.filter((stroke) => !strokeConfirmed(s.strokes, stroke)) : [];
    setSeen(s);
    if (left.length !== echo.length) setEcho(left);
  }
  return [echo, setEcho] as const;
}

function useUndoKey(isOn: boolean, undo: () => void): void {
  // Holds the newest callback, so the listener needn't be replaced on every render.
  const latest = useRef(undo);
  useEffect(() => {
    latest.current = undo;
  });
  useEffect(() => {
    if (!isOn) return;
    const onKey = (event: KeyboardEvent) => {
      const isUndo = (event.ctrlKey || event.metaKey) && event.key.toLowerCase() === 'z';
      // In a text field the key belongs to the text being written there.
      if (!isUndo || document.activeElement?.matches(TEXT_FIELD)) return;
      event.preventDefault();
      latest.current();
    };
    window.addEventListener('keydown', onKey);
    return () => window.removeEventListener('keydown', onKey);
  }, [isOn]);
}
