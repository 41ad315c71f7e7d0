// Test files run in the same tab, one after the other. None may find values that another file has
// stored.
localStorage.clear();
sessionStorage.clear();
