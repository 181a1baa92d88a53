using Kestro.Tests;
using Xunit.MicrosoftTestingPlatform;
using Xunit.Runner.InProc.SystemConsole;

// With --write, this is the process that a test ends in the middle of its work.
if (args is ["--write", var what, var folder])
    return EndedWriter.Work(what, folder);

// "dotnet test" and editors talk to the test platform; ./test uses the console runner.
if (args.Contains("--server") || args.Contains("--internal-msbuild-node"))
    return await TestPlatformTestFramework.RunAsync(args, SelfRegisteredExtensions.AddSelfRegisteredExtensions);
return await ConsoleRunner.Run(args);
