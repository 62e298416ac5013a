/*
 * Checks that a session description survives its way from XML to SDP and back. The stored offer is
 * parsed once, its contents and sources are read from it, and the tests share both. One test
 * builds the SDP through MediaSections and compares it with a stored one, one writes contents and
 * sources to XML and reads them again, and the others change the sources or feed in malformed
 * input.
 */
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { parse } from 'sdp-transform';
import { $build } from 'strophe.js';
import { createTrack, parseXml } from '../../testing/conference';
import { MediaSections } from '../RTC/MediaSections';
import { readContents, writeContents } from './contents';
import { childElements } from './elements';
import { readSources, writeSources } from './sources';

/**
 * A checkout may turn line feeds into CRLF, so the line ends are evened out here, and the SDP's
 * own CRLF is evened out where the two are compared.
 */
const fixture = (name: string) =>
  readFileSync(path.join(__dirname, 'fixtures', name), 'utf8').replaceAll('\r\n', '\n');
const offer = parseXml(fixture('offer.xml'));
const sources = childElements(offer, 'content')
  .flatMap(content => childElements(content, 'description'))
  .flatMap(readSources);

const createSections = () =>
  new MediaSections(
    readContents(offer),
    { camera: ['vp8', 'h264'], desktop: ['h264', 'vp8'] },
    { audio: { usedtx: 1 }, video: { 'x-google-start-bitrate': 800 } },
  );

test('the bridge’s offer becomes one with a section for each source', () => {
  const sections = createSections();
  sections.send(createTrack('audio'));
  sections.send(createTrack('video', 'desktop'));
  sections.receive(sources);
  expect(sections.toSdp().replaceAll('\r\n', '\n')).toBe(fixture('offer.sdp'));
});

test('contents and sources are written as they were read', () => {
  const contents = readContents(offer);
  const jingle = $build('jingle');
  // A description takes only the sources of its own medium, because readSources learns the medium
  // from the description and not from the source.
  writeContents(jingle, contents, (description, { type }) =>
    writeSources(
      description,
      sources.filter(({ mediaType }) => mediaType === type),
    ),
  );
  const written = parseXml(jingle.toString());
  expect(readContents(written)).toEqual(contents);
  const descriptions = childElements(written, 'content').flatMap(content =>
    childElements(content, 'description'),
  );
  expect(descriptions.flatMap(readSources)).toEqual(sources);
});

test('the description stops growing: a section that falls free serves the next source', () => {
  const sections = createSections();
  const mids = () => parse(sections.toSdp()).media.map(({ mid }) => mid);
  sections.receive(sources);
  const before = mids();
  const [voice, camera] = sources;
  // Each round brings a screen with the same name but a new SSRC, then takes it away. The list of
  // mids must stay the same, so the section that became inactive has to be taken up again instead
  // of a new one being added.
  for (let ssrc = 1; ssrc < 5; ssrc++) {
    const screen = { ...camera!, name: 'cccccccc-v1', ssrcs: [ssrc], ssrcGroups: [] };
    sections.receive([voice!, screen]);
    expect(mids()).toEqual(before);
    expect(parse(sections.toSdp()).media.at(-1)!.ssrcs).toMatchObject([{ id: ssrc }]);
    sections.receive([voice!]);
    expect(parse(sections.toSdp()).media.at(-1)!.direction).toBe('inactive');
  }
});

// The bad source stands before a good one, which must still come out: one entry is skipped, not
// the description. 4294967296 is 2 ** 32, one more than the largest SSRC.
test.each([
  ['without a name', '<source ssrc="1"><source-info owner="b"/></source>'],
  ['without a number', '<source ssrc="x"><source-info name="b-v0" owner="b"/></source>'],
  ['out of range', '<source ssrc="4294967296"><source-info name="b-v0" owner="b"/></source>'],
  ['without information', '<source ssrc="1"/>'],
])('a source %s is left out', (_what, source) => {
  const description = `<description media="video">${source}
    <source ssrc="7"><source-info name="c-v0" owner="c"/></source></description>`;
  expect(readSources(parseXml(description))).toMatchObject([{ name: 'c-v0', ssrcs: [7] }]);
});

test('a value can’t bring lines of its own into the description', () => {
  // The character references turn into a real CR and LF when the XML is parsed, so in SDP the
  // codec name would end its line and begin an attribute line.
  const content = `<content name="audio"><description media="audio">
    <payload-type id="0" name="PCMU&#13;&#10;a=inactive" clockrate="8000"/></description></content>`;
  expect(() => readContents(parseXml(`<jingle>${content}</jingle>`))).toThrow('Line break');
});
