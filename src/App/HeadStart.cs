using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.UI;
using Pexa.Meta.Installers;
using Pexa.Meta.PresentationModels;
using Pexa.Platform;

namespace Pexa.App;

/// <summary>Does some of the work of a start on other threads, while the first thread still waits for the window. The
/// results are not handed over: the first thread repeats the work later, but then finds the files made, the libraries
/// loaded and the methods compiled.</summary>
static class HeadStart
{
    public static void Begin(ContentFolder content)
    {
        Run(() => BuiltInArchive.Load(content.PathOf("config"), ArchiveKeys.Load()));
        Run(() => _ = new Fonts(content).Faces);
        Run(() => ViewLibrary.FindBehaviours(MenuServicesInstaller.ViewAssemblies).Count());
        Run(() => RuntimeHelpers.RunClassConstructor(typeof(ContextInstallers).TypeHandle));
        Run(() => MenuTables.Load(content));
    }

    static void Run(Action work) =>
        Task.Run(() =>
        {
            try
            {
                work();
            }
            catch (Exception)
            {
                // The first thread will meet the same error, and report it.
            }
        });
}
