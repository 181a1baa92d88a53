global using System.Reactive.Disposables;
global using System.Reactive.Linq;
global using Engine.Hosting;
global using Kestro.DevConsole;
