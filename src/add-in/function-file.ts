// The mail program wants this page, but has no command that would use it.
Office.initialize = function () {};
