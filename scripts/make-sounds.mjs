// Makes the short sounds of a meeting: `node scripts/make-sounds.mjs`. The host page serves them,
// and a host app for the phone brings the same files.
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Mp3Encoder } from '@breezystack/lamejs';
import { root } from './steps.mjs';

const SAMPLE_RATE = 48_000;
const BITRATE_KBPS = 96;
/** Softer than somebody who speaks. */
const LOUDNESS_DB = -24;

// Notes stay above 300 Hz: a phone's speaker gives little below.
const [E4, A4, B4, D5, F5, A5, D6] = [-5, 0, 2, 5, 8, 12, 17].map(
  semitones => 440 * 2 ** (semitones / 12),
);

const sine = (frequency, time) => Math.sin(2 * Math.PI * frequency * time);
const rise = (time, seconds) =>
  time < seconds ? 0.5 - 0.5 * Math.cos((Math.PI * time) / seconds) : 1;

// A voice gives the sample at a time after its start.

/** A soft mallet on wood. */
const mallet = frequency => time =>
  rise(time, 0.005) *
  (sine(frequency, time) * Math.exp(-time / 0.11) +
    0.2 * sine(4 * frequency, time) * Math.exp(-time / 0.03));

const bell = frequency => time =>
  rise(time, 0.004) *
  (sine(frequency, time) * Math.exp(-time / 0.25) +
    0.3 * sine(2.76 * frequency, time) * Math.exp(-time / 0.1));

/** Holds its tone like a clarinet. */
const reed = (frequency, seconds) => time =>
  time > seconds
    ? 0
    : rise(time, 0.04) *
      rise(seconds - time, 0.08) *
      (sine(frequency, time) + 0.25 * sine(3 * frequency, time) + 0.08 * sine(5 * frequency, time));

const knuckle = time =>
  rise(time, 0.002) *
  (sine(330, time) * Math.exp(-time / 0.03) +
    0.6 * sine(740, time) * Math.exp(-time / 0.015) +
    0.3 * sine(1730, time) * Math.exp(-time / 0.005));

/** A drop that falls into water: its tone glides up. */
const drop = time => {
  const cycles = 760 * time + 3200 * time ** 2;
  return rise(time, 0.005) * Math.sin(2 * Math.PI * cycles) * Math.exp(-time / 0.045);
};

// What sounds from which second on.
const sounds = {
  'joined.mp3': [
    [0, mallet(D5)],
    [0.12, mallet(A5)],
  ],
  'left.mp3': [
    [0, mallet(A5)],
    [0.12, mallet(D5)],
  ],
  'knock.mp3': [
    [0, knuckle],
    [0.17, knuckle],
    [0.34, knuckle],
  ],
  'chat_message.mp3': [[0, drop]],
  'connection_interrupted.mp3': [
    [0, mallet(B4)],
    [0.1, mallet(B4)],
    [0.2, mallet(B4)],
  ],
  'connection_lost.mp3': [
    [0, mallet(A5)],
    [0.2, mallet(F5)],
    [0.4, mallet(D5)],
    [0.6, mallet(A4)],
  ],
  'recording_start.mp3': [
    [0, reed(A4, 0.6)],
    [0, reed(D5, 0.6)],
  ],
  'recording_stop.mp3': [
    [0, reed(D5, 0.25)],
    [0.3, reed(A4, 0.4)],
  ],
  'recording_error.mp3': [
    [0, reed(E4, 0.2)],
    [0.28, reed(E4, 0.4)],
  ],
  'start_timer.mp3': [[0, bell(D6)]],
  'times_up.mp3': [
    [0, bell(D6)],
    [0.3, bell(D6)],
    [0.6, bell(D6)],
  ],
};

for (const [file, notes] of Object.entries(sounds)) {
  await writeFile(join(root, 'host-page/sounds', file), encode(level(mix(notes))));
}

function mix(notes) {
  const samples = new Float64Array(SAMPLE_RATE * 2);
  for (const [start, voice] of notes) {
    const first = Math.round(start * SAMPLE_RATE);
    for (let index = first; index < samples.length; index++) {
      samples[index] += voice((index - first) / SAMPLE_RATE);
    }
  }
  // It ends where nobody hears it any more.
  const end = samples.findLastIndex(sample => Math.abs(sample) > 0.002) + 1;
  const fade = 0.02 * SAMPLE_RATE;
  return samples.slice(0, end).map((sample, index) => sample * rise(end - index, fade));
}

/** All are equally loud to the ear, however short or high. */
function level(samples) {
  const gain = 10 ** ((LOUDNESS_DB - measureLoudness(samples)) / 20);
  return samples.map(sample => sample * gain);
}

/** The loudest 400 ms, weighted as in ITU-R BS.1770 (https://www.itu.int/rec/R-REC-BS.1770). */
function measureLoudness(samples) {
  const shelved = filter(
    samples,
    [1.53512485958697, -2.69169618940638, 1.19839281085285],
    [-1.69065929318241, 0.73248077421585],
  );
  const weighted = filter(shelved, [1, -2, 1], [-1.99004745483398, 0.99007225036621]);
  const span = 0.4 * SAMPLE_RATE;
  let power = 0;
  let loudest = 0;
  weighted.forEach((sample, index) => {
    power += sample ** 2 - (weighted[index - span] ?? 0) ** 2;
    loudest = Math.max(loudest, power);
  });
  return -0.691 + 10 * Math.log10(loudest / span);
}

function filter(input, [b0, b1, b2], [a1, a2]) {
  const output = new Float64Array(input.length);
  input.forEach((sample, index) => {
    output[index] =
      b0 * sample +
      b1 * (input[index - 1] ?? 0) +
      b2 * (input[index - 2] ?? 0) -
      a1 * (output[index - 1] ?? 0) -
      a2 * (output[index - 2] ?? 0);
  });
  return output;
}

function encode(samples) {
  const encoder = new Mp3Encoder(1, SAMPLE_RATE, BITRATE_KBPS);
  // The format delays the sound a little, and what is late would be cut off.
  const pcm = new Int16Array(samples.length + 0.05 * SAMPLE_RATE);
  pcm.set(samples.map(sample => Math.round(sample * 32767)));
  return Buffer.concat([encoder.encodeBuffer(pcm), encoder.flush()].map(part => Buffer.from(part)));
}
