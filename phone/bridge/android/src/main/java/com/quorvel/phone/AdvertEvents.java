package com.quorvel.phone;

/** What an advert reports, from any thread. */
public interface AdvertEvents {
    void loaded(float heightInDp);

    void failed(String message);

    /** The user doesn't want to see it. */
    void closed();
}
