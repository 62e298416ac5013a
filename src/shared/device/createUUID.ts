export { randomUUID as createUUID } from 'expo-crypto';
