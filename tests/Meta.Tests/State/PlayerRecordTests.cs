/*
 * Checks the player record, a fixed layout over a byte buffer: where fields lie, how parts are
 * compared and reset, and what happens to values and indexes that do not fit. PlayerConverter
 * fills records from protobuf messages and ToDto turns them back, so the round-trip tests compare
 * the message sent with the one returned. Filled and ValueOf build such a message by reflection,
 * drawing numbers from one shared counter so that mixed-up fields show.
 */
using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Kestro.Records;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class PlayerRecordTests
{
    [Fact]
    public void Fields_lie_at_their_places()
    {
        (int Offset, Action<Player> Write)[] fields =
        [
            (3056 + 11 * 3064, player => player.PendingOrders.Orders(11).Id = 1),
            (38088 + 72 + 64, player => player.Settings.Settings(1).MutateKey(0, 1)),
            (47336, player => player.PlayerId = 1),
            (47344 + 12, player => player.Heroes(0).Customization.SkinId = 1),
            (49800, player => player.MutateDisplayName(0, 1)),
            (50576 + 16, player => player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime.Value = 1),
            (50712 + 277416 + 3072, player => player.Shop.Offers(9).Offers(0).Bought = true),
            (50712 + 8 + 2648, player => player.Shop.Offers(0).Offers(0).Offer.Loot.Currencies(0).Amount = 1),
            (360448, player => player.CreatedDate.Value = 1),
            (365624, player => player.PlayerAds.AdEntries(7).Place = AdPlace.Refresh),
            (365648 + 257, player => player.ClaimFandraPassPaidReward(8)),
            (365648 + 1, player => player.ClaimFandraPassFreeReward(8)),
            (367008 + 12, player => player.BattleData.NumberOfGames = 1),
            (367832 + 280, player => player.GachaData.FreeToTake(17).BannerId = 1),
        ];

        Assert.Equal(368120, Player.SizeOf());
        foreach (var (offset, write) in fields)
        {
            var buffer = new ByteBuffer(Player.SizeOf());
            write(new Player(0, buffer));
            // Each write leaves a 1 in a fresh zeroed buffer, so the first byte equal to 1 marks
            // the field. Order 11, for example, must start at 3056 + 11 * 3064 = 36760. Claimed
            // pass rewards are single bits: reward 8 is the lowest bit of byte 1, with the paid
            // rewards 256 bytes after the free ones.
            Assert.Equal(offset, buffer.Slice(0, buffer.Length).IndexOf((byte)1));
        }
    }

    [Theory]
    [InlineData(0, 2, 2, true)]
    [InlineData(0, 1, 2, false)]
    [InlineData(2, 2, 2, true)]
    [InlineData(3, 2, 2, false)]
    [InlineData(0, 3, 2, false)]
    public void Parts_of_buffers_are_alike_only_within_both(int offset, int otherOffset, int length, bool alike)
    {
        var buffer = new ByteBuffer(4);
        var other = new ByteBuffer(4);
        "abab"u8.CopyTo(buffer.Slice(0, 4));
        "xxab"u8.CopyTo(other.Slice(0, 4));
        // A range that leaves its buffer compares as different and does not throw: 3 + 2 is past
        // the 4 bytes of either buffer.
        Assert.Equal(alike, buffer.SegmentsEquals(offset, other, otherOffset, length));
    }

    [Fact]
    public void Resetting_a_record_zeroes_it_and_spares_its_neighbours()
    {
        var player = PlayerConverter.Convert(new pexaDTO.Player());
        player.Heroes(1).MutateDefault();

        Assert.Equal(Hero.CreateDefault(), player.Heroes(1));
        // An unused hero slot holds -1 as its Id and a reset one holds 0, so the 0 between two -1
        // shows that just the middle slot was overwritten.
        Assert.Equal([-1, 0, -1], player.HeroesList.Take(3).Select(hero => hero.Id));
        Assert.Equal(-1, player.Heroes(0).PrestigeLevel);
    }

    [Fact]
    public void A_profile_of_another_player_comes_back_as_it_went_in()
    {
        var sent = new pexaDTO.SocialProfile
        {
            PlayerId = 7,
            DisplayName = "Ann",
            Statistic = new() { Victories = 3 },
        };
        var record = SocialProfileRecord.CreateDefault();
        PlayerConverter.FillSocialProfileRecord(record, sent);

        Assert.Equal(552, SocialProfileRecord.SizeOf());
        Assert.Equal(3, record.ByteBuffer.At<int>(544));
        Assert.Equal(sent, record.ToDto());
    }

    /// <summary>Also fails if the protocol has a new field that the layout lacks.</summary>
    [Fact]
    public void A_player_with_every_field_set_is_read_back_unchanged()
    {
        var next = 0;
        var sent = (pexaDTO.Player)Filled(pexaDTO.Player.Descriptor, ref next);
        // Filled skips the nickname counter and maps, so both are set by hand here. LogData and
        // AbTag are emptied, so the comparison does not ask the record to carry them.
        sent.Counters.NicknameChangeCounter = 3;
        sent.Settings.Settings["lang"] = "en";
        sent.LogData = null;
        sent.AbTag = "";

        var record = PlayerConverter.Convert(sent);

        Assert.Equal(sent, record.ToDto());
        // Filling a used record with null must clear each value of the earlier player, or it would
        // differ from a fresh one.
        PlayerConverter.FillPlayer(record, null);
        Assert.True(record == PlayerConverter.Convert(null), "A refill leaves nothing behind.");
        Assert.Empty(record.ToDto().Shop.Offers);
    }

    [Fact]
    public void What_does_not_fit_is_cut_and_logged()
    {
        using var errors = new LoggedErrors();
        var player = PlayerConverter.Convert(
            new pexaDTO.Player
            {
                DisplayName = new string('x', 300),
                Currencies =
                {
                    Enumerable.Range(1, 17).Select(type => new pexaDTO.Currency { Type = type, Amount = 1 }),
                },
                Settings = new() { Settings = { ["musicOn"] = "first", ["musicLevel"] = "later" } },
            }
        );

        // The name is cut from 300 to 256, and the 17th currency finds no slot among the 16.
        Assert.Equal(256, player.GetDisplayName().Length);
        Assert.Equal(Enumerable.Range(1, 16), player.CurrenciesList.Select(slot => slot.Type));
        // Setting keys are cut to four characters, so "musicOn" and "musicLevel" both become
        // "musi" and the later value replaces the earlier one.
        Assert.Equal("later", player.GetSettings()["musi"]);
        Assert.Equal("later", player.ToDto().Settings.Settings["musi"]);
        // The last word of each logged line names what was cut, with one line for each of the two
        // keys.
        Assert.Equal(["Key", "Key", "DisplayName", "Currencies"], errors.Lines.Select(line => line.Split(' ')[^1]));
    }

    [Fact]
    public void An_index_past_the_end_never_reaches_the_neighbour()
    {
        using var errors = new LoggedErrors();
        var player = PlayerConverter.Convert(null);

        player.ClaimFreeOffer([-1, 2048]);

        Assert.True(player == PlayerConverter.Convert(null));
        // One line for each bad index, counted before the read of 2048 below.
        Assert.Equal(2, errors.Lines.Count);
        Assert.False(player.IsFreeOfferClaimed(2048));
        // Claims with a bad index are logged and dropped, but the indexed accessor throws.
        var error = Assert.Throws<ArgumentOutOfRangeException>(() => player.Currencies(16));
        Assert.Contains("Index was 16 but count is 16", error.Message);
    }

    /// <summary>Returns a message in which every field but maps and wrappers has a value of its own, and every list one
    /// entry.</summary>
    static IMessage Filled(MessageDescriptor type, ref int next)
    {
        // Parsing no bytes gives an empty message of a type that is known only by its descriptor.
        var message = type.Parser.ParseFrom(ByteString.Empty);
        foreach (var field in type.Fields.InDeclarationOrder())
        {
            if (field.IsMap || field.Name == "nickname_change_counter")
                continue;
            var value = ValueOf(field, ref next);
            // Protobuf does not allow SetValue on a repeated field, so the entry is added to the
            // list the message already holds.
            if (field.IsRepeated)
                ((IList)field.Accessor.GetValue(message)).Add(value);
            else
                field.Accessor.SetValue(message, value);
        }
        return message;
    }

    /// <summary>
    /// The counter is raised before each use. Int64 values lie above 2^40, so a cut to 32 bits
    /// would show, and "ü" takes two bytes in UTF-8, so counting characters as bytes would too.
    /// Byte fields are 100 or 256 long, except delta, which holds a serialized order. A message
    /// type that contained itself would recurse without end.
    /// </summary>
    static object ValueOf(FieldDescriptor field, ref int next) =>
        field.FieldType switch
        {
            FieldType.Message => Filled(field.MessageType, ref next),
            FieldType.Bytes when field.Name == "delta" => Filled(pexaDTO.PexaOrder.Descriptor, ref next).ToByteString(),
            FieldType.Bytes => ByteString.CopyFrom([
                .. Enumerable.Repeat((byte)++next, field.ContainingType.Name == "RoadmapEntry" ? 100 : 256),
            ]),
            FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, ++next),
            FieldType.String => $"ü{(char)('A' + ++next)}",
            FieldType.Bool => true,
            FieldType.Double => ++next + 0.5,
            FieldType.Int64 => (1L << 40) + ++next,
            _ => ++next,
        };
}
