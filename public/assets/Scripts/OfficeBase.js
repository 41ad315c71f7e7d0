// What Office's runtime uses of an old library. It would otherwise fetch that from a foreign server.
(function () {
  function nothing() {
    return null;
  }
  function fail(name) {
    return function (message) {
      return new Error(name + ': ' + message);
    };
  }
  window.Type = Function;
  Function.registerNamespace = function (name) {
    window[name] = window[name] || {};
  };
  Function.registerClass = nothing;
  // Null: the parameters are valid.
  Function._validateParams = Function._validateParameter = nothing;
  Error.argument = fail('Invalid argument');
  Error.parameterCount = fail('Wrong number of arguments');
  window.Sys = {
    StringBuilder: nothing,
    Browser: {
      InternetExplorer: 'Internet Explorer',
      agent: document.documentMode && 'Internet Explorer',
    },
    Debug: { trace: nothing },
    Serialization: {
      JavaScriptSerializer: {
        serialize: function (value) {
          return JSON.stringify(value);
        },
        deserialize: function (text) {
          return JSON.parse(text);
        },
      },
    },
  };
})();
