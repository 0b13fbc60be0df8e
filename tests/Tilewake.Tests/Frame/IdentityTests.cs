/*
 * Pins down how identities are issued around those of a save, that their text can be read back,
 * and how days split into years of 360 and months of 30.
 */
namespace Tilewake.Tests.Frame;

public class IdentityTests
{
    [Fact]
    public void Identities_of_a_save_are_never_issued_again()
    {
        UidGenerator.Clear();
        Assert.Equal((Uid)1, UidGenerator.Next());
        UidGenerator.Reserve((Uid)2);
        UidGenerator.Reserve((Uid)3);
        UidGenerator.Reserve((Uid)7);
        // 2 and 3 are reserved, so 4 is the next free number after 1.
        Assert.Equal((Uid)4, UidGenerator.Next());
        UidGenerator.Continue([5, 6]);
        // 5 and 6 have just been named as used, and 7 is still reserved.
        Assert.Equal((Uid)8, UidGenerator.Next());
        UidGenerator.Clear();
        // Near the end of the range the generator starts again with the free numbers at the beginning
        UidGenerator.Continue([1, 2, 4, int.MaxValue - 1]);
        Assert.Equal([(Uid)3, (Uid)5], [UidGenerator.Next(), UidGenerator.Next()]);
        UidGenerator.Clear();
        Assert.Equal((Uid)1, UidGenerator.Next());
        UidGenerator.Clear();
    }

    [Fact]
    public void An_identity_is_read_back_from_its_text() => Assert.Equal((Uid)(-7), Uid.Parse(((Uid)(-7)).ToString()));

    [Fact]
    public void An_age_is_split_rounding_down()
    {
        // 400 = 360 + 30 + 10.
        Assert.Equal("1:y, 1:m, 10:d", new AgeDate(400, 0, 0).ToString());
        var before = new AgeDate(-1, 0, 0);
        // -1 = -360 + 11 * 30 + 29: only the year turns negative.
        Assert.Equal((-1, 11, 29), (before.Years, before.Month, before.Days));
        // The arguments are days, months and years: 15 + 13 * 30 - 360 = 45.
        Assert.Equal(new AgeDate(45, 0, 0), new AgeDate(15, 13, -1));
        Assert.Equal(int.MaxValue / 360, new AgeDate(int.MaxValue, 0, 0).Years);
    }
}
