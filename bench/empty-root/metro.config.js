// Takes the main Metro configuration, made for this directory instead.
module.exports = require('../../metro.config.js').forProject(__dirname);
