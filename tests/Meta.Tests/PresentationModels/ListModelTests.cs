/*
 * Checks two building blocks of lists: an observable that builds its value anew for each change of
 * a trigger, and a tab bar that keeps one tab open.
 */
using System.Reactive.Disposables;
using Engine.Reactive;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class ListModelTests
{
    [Fact]
    public void A_build_lives_until_the_next_one_or_until_its_subscriber_leaves()
    {
        var trigger = new ReactiveProperty<int>(1);
        var story = new List<string>();
        var list = CollectionObservableHelper.CreateCollectionObservable<string, int>(
            (build, observer, value) =>
            {
                // What a build adds here is disposed before the next build runs, hence "end 1"
                // ahead of "build 2".
                build.Add(Disposable.Create(() => story.Add($"end {value}")));
                observer.OnNext($"build {value}");
            },
            trigger
        );

        using (list.Subscribe(story.Add))
            trigger.Value = 2;
        // The subscriber has left and "end 2" is already written, so this change builds nothing.
        trigger.Value = 3;

        Assert.Equal(["build 1", "end 1", "build 2", "end 2"], story);
    }

    [Fact]
    public void One_tab_is_open_by_click_or_by_key_and_the_bar_does_not_wrap()
    {
        TabElementControlModel[] tabs = [new("a"), new("b"), new("c")];
        using var bar = new TabCollectionModel(tabs);
        var selected = bar.ObserveSelectedTab.Recorded();

        bar.SelectVirtual(0);
        bar.TryMoveLeft();
        tabs[2].Button.Click();
        tabs[2].Button.Click();
        bar.TryMoveRight();
        bar.TryMoveLeft();

        // Left on tab 0 and right on tab 2 do nothing, and neither does the second click on the
        // open tab. That leaves 0, the click on 2 and one step left to 1.
        Assert.Equal([0, 2, 1], selected);
        Assert.Same(tabs[1], tabs.Single(tab => tab.State.Value == TabElementState.Active));
    }
}
