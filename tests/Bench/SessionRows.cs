/*
 * Times how long it takes to build and start a session without a login, in a data folder of its
 * own that is deleted afterwards.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Platform;

namespace Pexa.Bench;

static class SessionRows
{
    /// <summary>Measures a start like a player's second one: the keys are made and the archive is packed.</summary>
    [Row]
    static void Start(Measure measure)
    {
        var folder = Directory.CreateTempSubdirectory("pexa-bench-");
        using (DataFolder.Use(folder.FullName))
        {
            // Loaded ahead, so the measured start finds the keys already made.
            ArchiveKeys.Load();
            measure.Within(
                "scripts loaded and the session built",
                BuildSession,
                TimeSpan.FromSeconds(1),
                mayAllocate: true
            );
        }
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Builds everything anew on each call and ends it in reverse order, the session first, so the
    /// ending is part of the time too.
    /// </summary>
    static void BuildSession()
    {
        using var host = new GameHost();
        using var ui = new UserInterface(new RenderScene(), new InputDevices(), ContentFolder.Find());
        using var session = new GameSession(ui, new SoundMixer(), new SessionOptions(), begin: _ => { });
        session.Start();
    }
}
