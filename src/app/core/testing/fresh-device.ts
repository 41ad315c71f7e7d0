// Test files share a tab, one after the other. None may find what another has left there.
localStorage.clear();
sessionStorage.clear();
