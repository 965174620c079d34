import { expect, test } from 'vitest';
import { TransportWideCC, type RtcpHeader, type StatusVectorChunk } from 'werift';
import { Arrivals } from './arrivals.ts';
import { readRtcp, type RtcpHandlers } from './packets.ts';

/** What a page reads in a report: when each packet came, from the first number on; nothing for the missing ones. */
function read(report: Buffer) {
  const told = TransportWideCC.deSerialize(report.subarray(4), {
    length: report.length / 4 - 1,
  } as RtcpHeader);
  const marks = told.packetChunks.flatMap((chunk) => (chunk as StatusVectorChunk).symbolList);
  let time = told.referenceTime * 64;
  const times = marks
    .slice(0, told.packetStatusCount)
    .map((mark) => (mark ? (time += told.recvDeltas.shift()!.delta / 1000) : undefined));
  return { from: told.baseSequenceNumber, times };
}

test('a page learns when each of its packets came, and which of them didn’t', () => {
  const arrivals = new Arrivals();
  const report = (...packets: [number: number, at: number][]) => {
    for (const packet of packets) arrivals.note(...packet);
    const told = arrivals.report(1, 2);
    return told && read(told);
  };
  // The numbers start anew; one comes late, and one of the next is missing.
  const early = report([65_534, 1000], [65_535, 1002.25], [1, 1400], [0, 1400.5]);
  expect(early).toEqual({ from: 65_534, times: [1000, 1002.25, 1400.5, 1400] });
  expect(report([4, 1440], [3, 1690])).toEqual({ from: 2, times: [undefined, 1690, 1440] });
  // What was told to be missing, and a leap that no line makes.
  expect(report([2, 1995])).toBeUndefined();
  expect(report([30_000, 1996])).toEqual({ from: 30_000, times: [1996] });
});

test('a short packet that tells of half a million others is not followed', () => {
  let told = 0;
  const report = Buffer.from('8fcd00050000000100000002000027100000000' + '01fff0711', 'hex');
  const handlers = { arrived: () => void told++ } as Partial<RtcpHandlers> as RtcpHandlers;
  readRtcp(report, handlers);
  expect(told).toBe(10_000);
  readRtcp(Buffer.concat(Array<Buffer>(50).fill(report)), handlers);
  expect(told).toBe(20_000);
});
