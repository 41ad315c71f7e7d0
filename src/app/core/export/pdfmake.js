// This file is written in JavaScript because the library's type definitions would add Node.js types
// to the whole application.
import pdfMake from 'pdfmake/build/pdfmake';
import fonts from 'pdfmake/build/vfs_fonts';

pdfMake.addVirtualFileSystem(fonts);

export default pdfMake;
