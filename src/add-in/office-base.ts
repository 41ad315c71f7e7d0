// Replaces the parts of an old library that Office.js calls. Without these functions, Office.js
// would load the library from an external server.
function nothing() {
  return null;
}
function fail(name: string) {
  return function (message: string) {
    return new Error(name + ': ' + message);
  };
}

// Old browser engines don't support `Object.assign`.
function add(target: object, members: Record<string, unknown>) {
  for (var name in members) (target as typeof members)[name] = members[name];
}

add(Function, {
  registerNamespace: function (name: string) {
    var globals = window as unknown as Record<string, unknown>;
    globals[name] = globals[name] || {};
  },
  registerClass: nothing,
  // Returns null, which means that the parameters are valid.
  _validateParams: nothing,
  _validateParameter: nothing,
});
add(Error, {
  argument: fail('Invalid argument'),
  parameterCount: fail('Wrong number of arguments'),
});
add(window, {
  Type: Function,
  Sys: {
    StringBuilder: nothing,
    Browser: {
      InternetExplorer: 'Internet Explorer',
      agent: 'documentMode' in document && 'Internet Explorer',
    },
    Debug: { trace: nothing },
    Serialization: {
      JavaScriptSerializer: {
        serialize: function (value: unknown) {
          return JSON.stringify(value);
        },
        deserialize: function (text: string): unknown {
          return JSON.parse(text);
        },
      },
    },
  },
});
