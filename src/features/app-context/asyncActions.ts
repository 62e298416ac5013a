import { MeldoApi } from '../../shared/api';
import { createAsyncThunk } from '../../shared/store';

export const fetchApplicationContext = createAsyncThunk(
  'app-context/fetchApplicationContext',
  (_arg: void, { extra }) => extra.getDependency(MeldoApi).appContext.fetchApplicationContext(),
);
