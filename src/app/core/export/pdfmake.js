// In plain script, since the types of this library would bring Node's into the whole application.
import pdfMake from 'pdfmake/build/pdfmake';
import fonts from 'pdfmake/build/vfs_fonts';

pdfMake.addVirtualFileSystem(fonts);

export default pdfMake;
