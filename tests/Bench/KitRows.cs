/*
 * Measures screens built from the kit's views: one at rest, one pooled cell that is bound again
 * and again, and a list of 10,000 rows that scrolls. The nested Screen sets up interface, services
 * and host for each row and tears them down with its using. A row shows a view by name, lets the
 * host run frames until the view has settled, and then measures.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Pexa.Meta.Installers;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;

namespace Pexa.Bench;

/// <summary>Measures what screens made of the kit cost the main thread.</summary>
static class KitRows
{
    const float Frame = 1 / 60f;

    sealed class Screen : IDisposable
    {
        readonly UserInterface _ui = new(new RenderScene(), new InputDevices(), ContentFolder.Find());

        public Screen()
        {
            // The initializers of the interface, the host and the container have run by now.
            // Interface and mixer are given to the container before the installers, and Start
            // comes after both installers.
            Services.Given(_ui);
            Services.Given(new SoundMixer());
            Services
                .Install<MenuServicesInstaller>(new ViewLibrary(_ui, MenuServicesInstaller.ViewAssemblies))
                .Install<GalleryInstaller>()
                .Start();
            Host.Add(Services);
            Host.Add(_ui);
        }

        public GameHost Host { get; } = new();
        public Container Services { get; } = new("Bench");

        /// <summary>
        /// Each call makes a canvas of its own on the stage and passes the container's Inject
        /// along, so the view's components get their services while it is created.
        /// </summary>
        public RectTransform Show(string view) =>
            _ui.Views!.Create<RectTransform>(view, _ui.Stage.Create("Menu").Add<Canvas>().Object, Services.Inject);

        public void Dispose()
        {
            // The interface goes before the container that injected its views, and the host that
            // ran both goes last.
            _ui.Dispose();
            Services.Dispose();
            Host.Dispose();
        }
    }

    [Row]
    static void KitAtRest(Measure measure)
    {
        using var screen = new Screen();
        // A countdown writes a new text each second, so the screen would not be at rest.
        screen.Show("gallery/kit").Object.Find<PexaTimerLabel>()!.Enabled = false;
        // 120 frames at 1/60 s give the screen two seconds to settle, so that first-time work
        // stays out of the measurement.
        for (var i = 0; i < 120; i++)
            screen.Host.RunFrame(Frame);
        measure.Within(
            "a screen of bound controls at rest, with its ground and a gleam",
            () => screen.Host.RunFrame(Frame),
            TimeSpan.FromMilliseconds(1)
        );
    }

    [Row]
    static void KitCells(Measure measure)
    {
        using var screen = new Screen();
        var look = new ProfileCustomization(null, null, "icons/star", null, null, null);
        // The rows are made in advance and share one look, so binding a cell later creates no
        // models inside the measured action.
        AvatarWithNicknamePresentationModel[] rows =
        [
            .. Enumerable
                .Range(0, 10_000)
                .Select(i => new AvatarWithNicknamePresentationModel(
                    new AvatarPresentationModel(look, look),
                    $"Player {i}",
                    i,
                    i
                )),
        ];
        var list = screen.Show("kit/List").Object.Get<RecycleCollectionControl>()!;
        list.SetBinding(new RecycleCollectionPresentationModel(rows, false, screen.Services.Get<IItemSizeProvider>()));
        screen.Host.RunFrame(Frame);

        // A frame has to run between binding the list and this line, since the first active cell
        // is taken and there must be one.
        var cell = list.List.ActiveCells[0].Object.Get<PoolableBaseControl>()!;
        // Both measurements count on with the same number, so each run binds another row than the
        // one before, and the scrolling starts wherever the binding stopped.
        var next = 0;
        measure.Within(
            "a pooled cell is bound anew",
            () => cell.SetBinding(rows[next++ % rows.Length]),
            TimeSpan.FromMilliseconds(0.05)
        );
        measure.Within(
            "10,000 bound rows scroll by one row a frame",
            () =>
            {
                // The remainder is taken first: next = 9005 gives 5 * 96 = 480. The position thus
                // moves by 96 a frame and jumps back to the top after 8999 * 96 = 863,904, before
                // the rows run out.
                list.List.ScrollPosition = next++ % 9000 * 96;
                screen.Host.RunFrame(Frame);
            },
            TimeSpan.FromMilliseconds(1),
            mayAllocate: true
        );
    }
}
