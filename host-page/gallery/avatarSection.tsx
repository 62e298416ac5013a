/*
 * Shows single avatars and rows of them in the cases that can look different: size, script of the
 * name, phone number, picture, border and badge. The rows share one list of people and vary the
 * count and options, so that they can be compared.
 */
import { Asset } from 'expo-asset';
import { Avatar, Badge, CascadeAvatarBlock, useAppTheme } from '../../src/shared/meldo-ui-kit';
import { type Section, Specimen } from './section';

/**
 * `require` gives the bundler's reference to the picture; the avatars take an address, as they
 * would for a user's own picture.
 */
const portrait = Asset.fromModule(require('./portrait.png')).uri;

/**
 * One person for each case: Latin name, Cyrillic name, named guest, nameless guest, picture. A
 * `userCount` of 5 matches the list, while 128 claims 123 people more than it holds.
 */
const people = [
  { userInfo: { firstname: 'Anna', surname: 'Smith' } },
  { userInfo: { firstname: 'Жанна', surname: 'Ёлкина' } },
  { isAnonymous: true, anonymousName: 'Wei Zhang' },
  { isAnonymous: true },
  { userInfo: { firstname: 'Ben', surname: 'Jones', avatarUrl: portrait } },
];

function Avatars() {
  // A border in the page's own background colour, taken from the theme so that it changes with the
  // look.
  const ring = { borderColor: useAppTheme().CORE.Z_INDEX.Z0_BG };
  return (
    <>
      <Specimen name="Avatar">
        {[24, 40, 64, 96].map(size => (
          <Avatar key={size} size={size} name="Anna" surname="Smith" />
        ))}
        <Avatar size={40} name="Жанна" surname="Ёлкина" />
        <Avatar size={40} name="张" surname="伟" />
        <Avatar size={40} name="Cyril" bordered />
        <Avatar size={40} iconSize={24} name="+49 151 234" />
        <Avatar size={40} avatar={portrait} name="Ben" />
        <Avatar
          size={40}
          avatar={portrait}
          bordered
          badge={<Badge icon="mediaStates/aMicro_off" />}
        />
      </Specimen>
      <Specimen name="CascadeAvatarBlock">
        <CascadeAvatarBlock avatarItemStyle={ring} userList={people} userCount={5} />
        <CascadeAvatarBlock
          avatarItemStyle={ring}
          userList={people}
          userCount={5}
          replaceLastWithBubble
        />
        <CascadeAvatarBlock
          avatarItemStyle={ring}
          userList={people}
          userCount={128}
          renderUserCount={5}
        />
        <CascadeAvatarBlock
          avatarItemStyle={ring}
          userList={people}
          userCount={5}
          showStringStateForRemainingUsers
        />
        <CascadeAvatarBlock avatarItemStyle={ring} userCount={4} />
      </Specimen>
    </>
  );
}

export const avatarSection: Section = { title: 'Avatars', Content: Avatars };
