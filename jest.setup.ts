// Set-up that every test of the module shares.
