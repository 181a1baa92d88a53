using Libs.Tests;
using Xunit.Runner.InProc.SystemConsole;

// With --write, this is the process that a test ends in the middle of its work.
return args is ["--write", var what, var folder] ? EndedWriter.Work(what, folder) : await ConsoleRunner.Run(args);
