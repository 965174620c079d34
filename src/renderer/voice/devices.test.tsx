/*
 * Checks what a device is called and how the list of devices keeps up with changes. The hook is
 * rendered in a small component whose text is the names, over fakes of the browser's listing and
 * capture that share one label, empty until the microphone has been opened.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { mediaDeviceLabel, usableMediaDevices, useAudioDevices } from './devices.ts';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const device = (kind: MediaDeviceKind, deviceId: string, label: string) =>
  ({ kind, deviceId, label, groupId: '' }) as MediaDeviceInfo;

// An empty label of the default device ends as the word for the default, not as the fallback.
test.each([
  [undefined, 'Bilinmeyen cihaz'],
  [device('audioinput', 'default', 'Default - Masaüstü'), 'Varsayılan · Masaüstü'],
  [device('audioinput', 'default', 'Masaüstü'), 'Masaüstü'],
  [device('audioinput', 'default', ''), 'Varsayılan'],
  [device('audioinput', 'usb', 'Kulaklık'), 'Kulaklık'],
  [device('audioinput', 'usb', ''), 'Bilinmeyen cihaz'],
])('%o is called %s', (entry, name) => expect(mediaDeviceLabel(entry, 'Bilinmeyen cihaz')).toBe(name));

test('the microphone is opened only for the names, and a device that is plugged in shows', async () => {
  const track = new AudioContext().createMediaStreamDestination().stream.getAudioTracks()[0]!;
  let label = '';
  // usableMediaDevices drops this id, so its name stays out of the text.
  const plugged = [device('audiooutput', 'communications', 'Hoparlör')];
  const media = navigator.mediaDevices;
  vi.spyOn(media, 'enumerateDevices').mockImplementation(async () => [
    device('audioinput', 'usb', label),
    ...plugged,
  ]);
  const capture = vi.spyOn(media, 'getUserMedia').mockImplementation(async () => {
    label = 'Kulaklık';
    return new MediaStream([track]);
  });
  const Names = () => {
    const { inputs, outputs } = useAudioDevices();
    return <p>{[...inputs, ...usableMediaDevices(outputs)].map((entry) => entry.label).join(', ')}</p>;
  };
  render(<Names />);
  await screen.findByText('Kulaklık');
  expect(track.readyState).toBe('ended');

  // The fake listing spreads this same array at each call, so the next look finds the addition.
  plugged.push(device('audiooutput', 'hdmi', 'Televizyon'));
  media.dispatchEvent(new Event('devicechange'));
  await screen.findByText('Kulaklık, Televizyon');
  // At the second look the label is there, so listNamedDevices returns before it asks for the
  // microphone.
  expect(capture).toHaveBeenCalledOnce();
});
