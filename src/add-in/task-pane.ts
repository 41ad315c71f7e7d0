// Shows the application's sign-in page in Outlook's task pane. This file must also run in old
// browser engines that can't run the application, because it shows a message there.
var settings = document.currentScript || document.querySelector('script[data-application]')!;
/**
 * Read while the script runs, because `document.currentScript` is null in later callbacks such as
 * `start`.
 */
var application = settings.getAttribute('data-application')!;
var documentation = settings.getAttribute('data-documentation')!;

/**
 * After parsing, `DOMContentLoaded` doesn't fire again, so `run` is then called directly.
 */
function whenReady(run: () => void) {
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', run);
  else run();
}

/**
 * Rejects Internet Explorer and the old Edge and accepts everything else. A browser with none of
 * these marks passes, because both negative checks are false.
 */
function isSupported() {
  var isInternetExplorer = 'documentMode' in document;
  var isOldEdge = !isInternetExplorer && 'StyleMedia' in window;
  var isChromiumEdge = 'chrome' in window && navigator.userAgent.indexOf('Edg') >= 0;
  return isChromiumEdge || !(isInternetExplorer || isOldEdge);
}

function link() {
  var anchor = document.createElement('a');
  anchor.href = anchor.textContent = documentation;
  anchor.target = '_blank';
  anchor.rel = 'noopener';
  return anchor;
}

/** Shows a message that consists of texts and elements. `null` inserts a line break. */
function tell(parts: (string | Node | null)[]) {
  var notice = document.createElement('div');
  notice.className = 'notice';
  // `concat` makes a new array, so the caller's stays unchanged. The two nulls put line breaks
  // after the message.
  parts.concat(null, null).forEach(function (part) {
    var node = part === null ? document.createElement('br') : part;
    notice.appendChild(typeof node === 'string' ? document.createTextNode(node) : node);
  });
  document.getElementById('webchat')!.appendChild(notice);
}

function start() {
  // The message is appended to `webchat`, so this branch must return before that element is
  // removed below.
  if (!isSupported()) {
    if (Office.context.platform === Office.PlatformType.OfficeOnline) {
      tell([
        'This add-in is not supported in this browser.',
        null,
        'For supported browsers, see our documentation ',
        link(),
        '.',
      ]);
    } else {
      tell([
        'This add-in is designed to run in a more recent version of Office as per our documentation ',
        link(),
        '.',
        null,
        ' For a better experience, we recommend you upgrade to a supported Office release.',
      ]);
    }
    return;
  }
  var page = document.getElementById('webchat')!;
  page.parentNode!.removeChild(page);
  var email = Office.context.mailbox.userProfile.emailAddress;
  var frame = document.createElement('iframe');
  frame.id = 'iframeApp';
  frame.title = 'Passgate';
  // The path is appended directly, so `application` must end with a slash. Encoding keeps
  // characters such as `+` in an address from being read as a space.
  frame.src = application + 'login/outlook?email=' + encodeURIComponent(email);
  document.body.appendChild(frame);
}

// `start` needs both the Office context and the `webchat` element, so it waits for Office first
// and then for the document.
Office.initialize = function () {
  whenReady(start);
};
