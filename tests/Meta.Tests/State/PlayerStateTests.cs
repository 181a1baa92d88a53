using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class PlayerStateTests
{
    readonly PlayerState _state = new(PlayerConverter.Convert(new pexaDTO.Player()));

    [Fact]
    public void An_observer_hears_only_of_changes_to_its_part()
    {
        var heard = new List<int?>();
        _state.Observe(player => player.GetHeroById(1)).Subscribe(hero => heard.Add(hero?.Cards));
        var before = _state.State;

        _state.Change(player => player.PlayerId = 5);
        _state.Change(player => player.AddHero(new() { Id = 1, Cards = 3 }));
        _state.Change(player => player.AddHero(new() { Id = 2 }));
        _state.Change(player => player.Heroes(0).Cards++);

        Assert.Equal([null, 3, 4], heard);
        Assert.Equal(0, before.PlayerId);
        Assert.Throws<InvalidOperationException>(() => _state.PublishState(_state.State));
    }

    [Fact]
    public void Slots_report_being_taken_and_freed_but_not_replaced()
    {
        _state.Change(player => player.Heroes(2).Id = 20);
        var heard = new List<string>();
        _state
            .ObserveAdd((player, i) => player.Heroes(i), player => player.HeroesLength, EmptyHelper.IsEmpty)
            .Subscribe(slot => heard.Add($"+{slot.Index}:{slot.Item.Id}"));
        _state
            .ObserveRemove((player, i) => player.Heroes(i).Id, player => player.HeroesLength, empty: -1)
            .Subscribe(slot => heard.Add($"-{slot.Index}:{slot.Item}"));

        _state.Change(player =>
        {
            player.Heroes(7).Id = 70;
            player.Heroes(3).Id = 30;
            player.Heroes(2).Id = 21;
        });
        _state.Change(player => PlayerConverter.FillEmptyHero(player.Heroes(2)));

        Assert.Equal(["+3:30", "+7:70", "-2:21"], heard);
    }

    [Fact]
    public void When_an_observer_publishes_the_others_end_with_the_newest_state()
    {
        var last = -1L;
        _state
            .Observe(player => player.PlayerId)
            .Subscribe(id =>
            {
                if (id == 1)
                    _state.Change(player => player.PlayerId = 2);
            });
        _state.Observe(player => player.PlayerId).Subscribe(id => last = id);

        _state.Change(player => player.PlayerId = 1);

        Assert.Equal(2, last);
    }

    [Fact]
    public void An_observer_that_fails_is_logged_and_goes_on_until_the_end()
    {
        using var errors = new LoggedErrors();
        var hasEnded = false;
        _state
            .Observe(player => player.PlayerId)
            .Subscribe(id => throw new InvalidOperationException($"at {id}"), _ => { }, () => hasEnded = true);

        _state.Change(player => player.PlayerId = 1);
        _state.Dispose();

        Assert.Equal(2, errors.Lines.Count);
        Assert.True(hasEnded);
        Assert.Throws<ObjectDisposedException>(() => _state.Observe(player => player.PlayerId));
    }

    [Theory]
    [InlineData(4, true, 6)]
    [InlineData(10, true, null)]
    [InlineData(15, false, null)]
    public void A_currency_that_is_all_spent_frees_its_slot(int price, bool isEnough, int? left)
    {
        var player = _state.CloneStateForMutation();
        player.AddCurrency([
            new pexaDTO.Currency { Type = 3, Amount = 7 },
            new pexaDTO.Currency { Type = 3, Amount = 3 },
        ]);
        var cost = new pexaDTO.Currency { Type = 3, Amount = price };

        Assert.Equal(isEnough, player.IsEnoughCurrency(cost));
        player.SpendCurrency(cost);
        Assert.Equal(left, (int?)player.GetCurrency(3)?.Amount);
    }

    [Fact]
    public void Orders_are_stored_oldest_first_until_the_slots_are_full()
    {
        using var errors = new LoggedErrors();
        var player = _state.CloneStateForMutation();

        player.AddNotRegularlyOrders(Enumerable.Range(1, 13).Reverse().Select(id => new quibDTO.Order { Id = id }));
        player.RemoveOrderById(1);
        player.AddNotRegularlyOrder(new() { Id = 20 });

        Assert.Equal([.. Enumerable.Range(2, 11), 20], player.GetUnacceptedOrders().Select(order => (int)order.Id));
        Assert.Single(errors.Lines);
    }

    [Fact]
    public void A_full_kind_of_items_goes_on_in_a_second_entry()
    {
        var owned = _state.CloneStateForMutation().PlayerCustomization;

        foreach (var id in Enumerable.Range(0, 161))
            owned.AddCustomization(id, type: 5);

        Assert.Equal(Enumerable.Range(0, 161), owned.GetAllUnlockedByType(5));
    }
}
