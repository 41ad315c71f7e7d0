// Outlook requires this page, even though the add-in defines no commands.
Office.initialize = function () {};
