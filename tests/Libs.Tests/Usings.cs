global using Xunit;
using Xunit.Sdk;
using Xunit.v3;

// The libraries have one main thread, one data folder and one log for the whole program.
[assembly: Parallelization(Mode = ParallelMode.None)]
